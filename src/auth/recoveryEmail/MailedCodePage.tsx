import type { ReactNode } from 'react';
import { Button } from '@/ui/controls';
import { StepPage } from '../frame/StepPage';
import { RecoveryCodeField, type RecoveryCodeFieldProps, ROOM_BELOW_CODE } from './RecoveryCodeField';
import { getResendTitle } from './resendCooldown';

export interface MailedCodePageProps extends RecoveryCodeFieldProps {
  isResending: boolean;
  /** Until a new code may be asked for. */
  resendSecondsLeft: number;
  onResend: () => void;
}

/** A wizard's step that waits for a mailed code. `children`: the ways around it. */
export function MailedCodePage({
  title,
  subtitle,
  isResending,
  resendSecondsLeft,
  onResend,
  children,
  ...field
}: MailedCodePageProps & { title: string; subtitle: ReactNode; children: ReactNode }) {
  return (
    <StepPage
      title={title}
      subtitle={subtitle}
      roomBelowCaret={ROOM_BELOW_CODE}
      footer={
        <>
          <Button
            title={getResendTitle(resendSecondsLeft)}
            fullWidth
            disabled={resendSecondsLeft > 0 || field.isVerifying}
            loading={isResending}
            onPress={onResend}
          />
          {children}
        </>
      }
    >
      <RecoveryCodeField {...field} />
    </StepPage>
  );
}

/*
 * Lays out a wizard page around `RecoveryCodeField`, with a resend button and the caller's buttons
 * in its footer. Props that the page doesn't use itself pass on to the field. The countdown comes
 * in as plain seconds, so the owner has to keep it running.
 */
import type { ReactNode } from 'react';
import { Button } from '@/ui/controls';
import { StepPage } from '../wizard/StepPage';
import { RecoveryCodeField, type RecoveryCodeFieldProps, ROOM_BELOW_CODE } from './RecoveryCodeField';
import { getResendTitle } from './resendCooldown';

export interface MailedCodePageProps extends RecoveryCodeFieldProps {
  isResending: boolean;
  /** Seconds until the user can ask for another code. */
  resendSecondsLeft: number;
  onResend: () => void;
}

/** A step that asks for a mailed code. `children`: further buttons. */
export function MailedCodePage({
  title,
  subtitle,
  isResending,
  resendSecondsLeft,
  onResend,
  children,
  ...field
}: MailedCodePageProps & { title: string; subtitle: ReactNode; children: ReactNode }) {
  // With 12 seconds left the resend button is disabled; at 0 it works unless a code is being
  // checked.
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

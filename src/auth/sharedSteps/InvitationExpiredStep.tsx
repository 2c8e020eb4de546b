/*
 * Tells the user that an invitation has expired and offers two ways on. The step keeps no state
 * and does no navigation: each button calls the caller's callback.
 */
import { Button } from '@/ui/controls';
import { StepPage } from '../wizard/StepPage';

const TEXTS = {
  title: 'Invitation expired',
  description: 'The invitation link has expired. Please ask your admin to send you a new invitation.',
  createPrivateEmail: 'Create private email',
  haveTemporaryPassword: 'I have temporary password',
} as const;

interface InvitationExpiredStepProps {
  onCreatePrivateEmail: () => void;
  onHaveTemporaryPassword: () => void;
}

/**
 * The temporary password is the main button and a new private account the secondary one, so
 * swapping them changes what the step recommends.
 */
export function InvitationExpiredStep({
  onCreatePrivateEmail,
  onHaveTemporaryPassword,
}: InvitationExpiredStepProps) {
  return (
    <StepPage
      title={TEXTS.title}
      subtitle={TEXTS.description}
      footer={
        <>
          <Button title={TEXTS.haveTemporaryPassword} fullWidth onPress={onHaveTemporaryPassword} />
          <Button
            title={TEXTS.createPrivateEmail}
            variant="secondary"
            fullWidth
            onPress={onCreatePrivateEmail}
          />
        </>
      }
    />
  );
}

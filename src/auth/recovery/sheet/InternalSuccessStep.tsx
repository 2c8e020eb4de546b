/*
 * Tells the user that the account is restored and leaves closing to the parent.
 */
import { Button } from '@/ui/controls';
import { AccountRestored } from '../AccountRestored';

export function InternalSuccessStep({ onDone }: { onDone: () => void }) {
  return (
    <>
      <AccountRestored titleVariant="h3" />
      <Button title="Done" fullWidth onPress={onDone} />
    </>
  );
}

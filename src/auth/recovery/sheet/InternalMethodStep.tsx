/*
 * Shows the recovery methods with a button that confirms the choice. The parent holds the
 * selection: pressing an option only reports it, and nothing goes on until the button calls
 * `onSubmit`.
 */
import { Button } from '@/ui/controls';
import { RecoveryMethodFootnote } from '../RecoveryMethodFootnote';
import { RecoveryMethodOptions } from '../RecoveryMethodOptions';
import type { RecoveryMethod } from '../recoveryState';

interface InternalMethodStepProps {
  selectedMethod: RecoveryMethod;
  onMethodSelect: (method: RecoveryMethod) => void;
  onSubmit: () => void;
}

export function InternalMethodStep({ selectedMethod, onMethodSelect, onSubmit }: InternalMethodStepProps) {
  return (
    <>
      <RecoveryMethodOptions selectedMethod={selectedMethod} onMethodSelect={onMethodSelect} />
      <RecoveryMethodFootnote />
      <Button title="Choose" fullWidth onPress={onSubmit} />
    </>
  );
}

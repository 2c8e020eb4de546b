/*
 * Shows the choice of a recovery method inside the wizard's common page. The step keeps no state:
 * the current choice comes in as a prop, a new one goes out through `onMethodSelect`, and the
 * footer button passes no value, so the owner must already hold the choice when `onSubmit` runs.
 */
import { View } from 'react-native';
import { Button } from '@/ui/controls';
import { StepPage } from '../../wizard/StepPage';
import { RecoveryMethodFootnote } from '../RecoveryMethodFootnote';
import { RecoveryMethodOptions } from '../RecoveryMethodOptions';
import type { RecoveryMethod } from '../recoveryState';

interface MethodStepProps {
  selectedMethod: RecoveryMethod;
  onMethodSelect: (method: RecoveryMethod) => void;
  onSubmit: () => void;
}

export function MethodStep({ selectedMethod, onMethodSelect, onSubmit }: MethodStepProps) {
  return (
    <StepPage
      title="Account recovery"
      subtitle="Choose recovery method"
      footer={<Button title="Choose" fullWidth onPress={onSubmit} />}
    >
      <View style={{ gap: 16 }}>
        <RecoveryMethodOptions selectedMethod={selectedMethod} onMethodSelect={onMethodSelect} />
        <RecoveryMethodFootnote />
      </View>
    </StepPage>
  );
}

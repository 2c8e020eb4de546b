/*
 * Offers the two recovery methods as a list with one selected entry. The selection belongs to the
 * caller, which gets the new method through onMethodSelect and passes it back as selectedMethod.
 */
import { type Option, OptionList } from '../wizard/OptionList';
import type { RecoveryMethod } from './recoveryState';

/**
 * The keys are typed as RecoveryMethod, so a key that isn't a method fails to compile.
 */
const OPTIONS: readonly Option<RecoveryMethod>[] = [
  {
    key: 'phrase',
    title: 'Seed phrase',
    description: 'Recommended. Full access, nothing is lost.',
    icon: 'shield',
  },
  {
    key: 'email',
    title: 'Recovery email',
    description: 'Past Vorlix Encrypted emails will be lost.',
    icon: 'envelope',
  },
];

interface RecoveryMethodOptionsProps {
  selectedMethod: RecoveryMethod;
  onMethodSelect: (method: RecoveryMethod) => void;
}

export function RecoveryMethodOptions({ selectedMethod, onMethodSelect }: RecoveryMethodOptionsProps) {
  return (
    <OptionList
      label="Choose recovery method"
      options={OPTIONS}
      selected={selectedMethod}
      onSelect={onMethodSelect}
    />
  );
}

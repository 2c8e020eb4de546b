/*
 * Shows the switch for one boolean of the profile, with useProfileSwitch supplying its value and
 * the function that changes it. Toasts tell the user when a change failed or when its outcome is
 * unknown.
 */
import type { EndTellers } from '@/api/changes';
import { useProfileSwitch } from '@/auth/useProfileSwitch';
import { SettingsCardRow, SettingsGroup } from '@/ui/pages';
import { showErrorToast, showInfoToast } from '@/ui/toasts';

/**
 * For an unknown outcome, `say` builds the message around the claim that couldn't be confirmed.
 */
const TELL: EndTellers = {
  failed: () => void showErrorToast('Failed to update Security Helper. Please try again.'),
  unknown: (say) => showInfoToast(say('Security Helper was updated')),
};

/** The switch moves at once and goes back if the service refuses. */
export function SecurityHelperRow() {
  const [isEnabled, flip] = useProfileSwitch('securityHelperEnabled', TELL);
  return (
    <SettingsGroup caption="Enable AI Wizard that spots sensitive content and suggest encryption type">
      <SettingsCardRow
        label="Security Helper"
        toggle={{ value: isEnabled, onValueChange: (value) => void flip(value) }}
      />
    </SettingsGroup>
  );
}

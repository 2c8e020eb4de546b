import { useProfileSwitch } from '@/auth/useProfileSwitch';
import { SettingsCardRow, SettingsGroup } from '@/ui/pages';

/** Goes ahead of the service, and back when that refuses. */
export function SecurityHelperRow() {
  const [isEnabled, flip] = useProfileSwitch('securityHelperEnabled');
  return (
    <SettingsGroup caption="Enable AI Wizard that spots sensitive content and suggest encryption type">
      <SettingsCardRow
        label="Security Helper"
        toggle={{ value: isEnabled === true, onValueChange: (value) => void flip(value) }}
      />
    </SettingsGroup>
  );
}

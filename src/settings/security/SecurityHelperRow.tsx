import { useState } from 'react';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { SettingsCardRow, SettingsGroup } from '@/ui/pages';
import { changeProfile } from '../profileChanges';

/** Goes ahead of the service, and back when that refuses. */
export function SecurityHelperRow() {
  const dispatch = useAppDispatch();
  const isEnabled = useAppSelector(
    (state) => userSelectors.getUserData(state)?.securityHelperEnabled === true,
  );
  const [wish, setWish] = useState<boolean | null>(null);
  const change = async (securityHelperEnabled: boolean) => {
    setWish(securityHelperEnabled);
    await dispatch(changeProfile({ securityHelperEnabled }));
    setWish(null);
  };
  return (
    <SettingsGroup caption="Enable AI Wizard that spots sensitive content and suggest encryption type">
      <SettingsCardRow
        label="Security Helper"
        toggle={{
          value: wish ?? isEnabled,
          onValueChange: (value) => void change(value),
          disabled: wish !== null,
        }}
      />
    </SettingsGroup>
  );
}

/*
 * The page for creating a regular alias from a name, an address and an optional note. Submitting
 * goes through several stages in order: the form's own checks, the availability of the address,
 * access to the key, and the creation itself. The access gate and the captcha gate are rendered on
 * the page so that they can step in meanwhile. Each stage may take a while, so the submit handler
 * asks isAwaited before it goes on to the next.
 */
import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import { useStore } from 'react-redux';
import { selectAliasDomainSuffix, userSelectors } from '@/accounts/userSelectors';
import { CaptchaGate } from '@/api/captcha';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { Button } from '@/ui/controls';
import { useForm } from '@/ui/forms';
import { EmailInput } from '@/ui/inputs';
import { Page, SettingsField, SettingsGroup } from '@/ui/pages';
import { AccessGate, type AccessGateHandle } from '../AccessGate';
import { type AliasFields, checkAliasFields } from './aliasFields';
import { useAliasCreation } from './useAliasCreation';
import { useCorporateAliasAvailability } from './useCorporateAliasAvailability';

const EMPTY = { name: '', username: '', description: '' };

const CREATE_ALIAS = {
  title: 'Create alias',
  description: 'To create a new alias, you need to verify your access to the account.',
  message: 'Confirm access to create alias',
};

/** Creates an alias, with the name that recipients see. */
export function CreateAlias() {
  const leaveScreen = useLeaveScreen();
  const { getState } = useStore<StoreState>();
  const domain = useAppSelector(selectAliasDomainSuffix);
  const isEnterprise = useAppSelector(userSelectors.isEnterprise);
  const gate = useRef<AccessGateHandle>(null);
  const findComplaint = useCorporateAliasAvailability();
  const { create, captchaGateProps } = useAliasCreation('createAliasScreen');
  /** True if the device can make the new address's key. The user may be asked for the password first. */
  const prepareKey = () =>
    new Promise<boolean>((resolve) => {
      // Read from the store at the time of the call, so a password entered since the last render
      // counts. The extended public key is enough by itself; the password matters only for opening
      // the seed phrase, as in makeAliasKey.
      const { xpub, password } = getState().user;
      if (xpub || password) return resolve(true);
      gate.current?.ask({
        ...CREATE_ALIAS,
        onVerified: () => resolve(true),
        // Cancelling resolves to false instead of rejecting, so the submission ends quietly and
        // the fields keep their values.
        onCancel: () => resolve(false),
      });
    });

  const { field, isPending, submit } = useForm<AliasFields>({
    initial: EMPTY,
    check: (values) => checkAliasFields(values, isEnterprise),
    forgetsErrorsOnChange: true,
    onSubmit: async ({ name, username: typed, description: note }, isAwaited) => {
      // A complaint is returned as the error of the username field, before the user is asked for
      // access.
      const complaint = await findComplaint(typed);
      if (complaint) return { username: complaint };
      // The order matters, because the first condition that holds ends the submission. The first
      // isAwaited keeps the access request from opening for a submission nobody waits for; the
      // second is needed because that request can stay open for long.
      if (!isAwaited() || !(await prepareKey()) || !isAwaited()) return;
      // A member's address is checked in lower case, so it has to be sent that way: "Ann.Lee"
      // passes and becomes "ann.lee". Other users' addresses go out as typed.
      const username = isEnterprise ? typed.trim().toLowerCase() : typed;
      const outcome = await create({ name, username, note, addressType: 'regular-alias' }, isAwaited);
      // Other outcomes keep the page open. Without isAwaited, a late success could still trigger
      // leaving after the user has moved on.
      if (outcome.kind === 'created' && isAwaited()) leaveScreen();
    },
  });

  return (
    <Page
      footer={
        <Button fullWidth loading={isPending} onPress={() => void submit()} title="Create a new address" />
      }
      title="Create an alias"
    >
      <SettingsGroup caption="Come up with an email address and a publicly visible name for your alias.">
        <SettingsField {...field('name')} label="Username (publicly visible)" placeholder="e.g. Jane Doe" />
        <EmailInput
          {...field('username')}
          containerStyle={styles.address}
          domain={domain}
          label="Alias email address"
        />
        <SettingsField
          {...field('description')}
          label="Description"
          multiline
          numberOfLines={4}
          optional
          placeholder="This is the description box for alias. Here you can write down any note about the alias, e.g. when or where the alias should be used."
        />
      </SettingsGroup>
      <CaptchaGate {...captchaGateProps} />
      <AccessGate ref={gate} />
    </Page>
  );
}

const styles = StyleSheet.create({ address: { padding: 16, paddingBottom: 0 } });

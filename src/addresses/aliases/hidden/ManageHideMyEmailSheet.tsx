/*
 * Shows one hide-my-email address in a sheet, where it can be switched on or off, copied or
 * deleted. The list's page presents the sheet with a record, and the content is built for that
 * record. Saving and deleting are left to `useHiddenAddress`, which gets the sheet's close
 * function and calls it after a success. The switch edits a form value first, and only "Done"
 * submits it.
 */
import type { Ref } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Touchable } from '@/ui/controls';
import { GlassTextButton } from '@/ui/glass';
import { useCopied, useHaptics } from '@/ui/hooks';
import { Icon } from '@/ui/icons';
import {
  RowDivider,
  SettingsCardRow,
  SettingsGroup,
  SheetPage,
  SubjectSheet,
  type SubjectSheetHandle,
} from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { copyText, showSuccessToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import type { AliasRecord } from '../../types';
import { HiddenAvatar } from './HiddenAvatar';
import { useHiddenAddress } from './useHiddenAddress';

const TITLE = 'Manage HMM';

/**
 * The children are a function because the subject is known only when the sheet is presented.
 * `close` serves both the back button and the hook, so the sheet goes away in the same manner in
 * both cases.
 */
export const ManageHideMyEmailSheet = ({ ref }: { ref: Ref<SubjectSheetHandle<AliasRecord>> }) => (
  <SubjectSheet ref={ref} title={TITLE}>
    {(alias, close) => <ManageHideMyEmail alias={alias} onBack={close} />}
  </SubjectSheet>
);

/** The switch changes nothing at the service until "Done" is pressed. */
function ManageHideMyEmail({ alias, onBack }: { alias: AliasRecord; onBack: () => void }) {
  const { colors } = useTheme();
  // `status` is the form behind the switch. Deletion has its own pending flag, so the spinner on
  // "Delete" doesn't depend on whether a status change is being saved.
  const { status, isChanged, isDeleting, confirmDeletion } = useHiddenAddress(alias, onBack);
  // This is the value in the form, not the one in the store. The avatar, the subtitle and the
  // switch all follow it, so they agree with each other before anything is saved. "Done" stays
  // disabled while the value equals the stored one or a save is running, which prevents empty and
  // double submits from the button.
  const { active } = status.values;
  return (
    <SheetPage
      onBack={onBack}
      right={
        <GlassTextButton
          disabled={!isChanged || status.isPending}
          onPress={() => void status.submit()}
          title="Done"
        />
      }
      title={TITLE}
    >
      <SettingsGroup>
        <View style={styles.identity}>
          <HiddenAvatar alias={alias} isActive={active} />
          <View style={styles.texts}>
            <Typography>{alias.address}</Typography>
            <Typography color={colors.textTertiary} numberOfLines={1} variant="body2">
              {alias.name}
            </Typography>
          </View>
        </View>
      </SettingsGroup>
      <SettingsGroup>
        <SettingsCardRow
          label="Status"
          subtitle={active ? 'Active (emails are sent to the inbox)' : "Inactive (emails aren't delivered)"}
          toggle={{ value: active, onValueChange: (value) => status.set('active', value) }}
        />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsCardRow label="Label" value={alias.name} />
        <RowDivider />
        <AddressRow address={alias.address} />
      </SettingsGroup>
      <SettingsGroup caption="Delete this address for good and stop receiving emails">
        <SettingsCardRow
          label="Delete address"
          right={
            <Button
              loading={isDeleting}
              onPress={confirmDeletion}
              size="small"
              style={styles.delete}
              title="Delete"
              variant="outlined"
            />
          }
        />
      </SettingsGroup>
    </SheetPage>
  );
}

/**
 * The whole row is the button. The address is cut in the middle when it is too long, which keeps
 * its beginning and its domain readable, and the accessibility label carries it in full.
 */
function AddressRow({ address }: { address: string }) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  const [isCopied, markCopied] = useCopied(3000);
  const copy = async () => {
    // The vibration, the changed icon and the toast all confirm a copy, so none of them may come
    // before the result is known.
    if (!(await copyText(address))) return;
    triggerLight();
    markCopied();
    showSuccessToast('Email address copied to clipboard');
  };
  return (
    <Touchable accessibilityLabel={`Copy email address, ${address}`} onPress={copy} style={styles.address}>
      <Typography>Email address</Typography>
      <Typography
        align="right"
        color={colors.textTertiary}
        ellipsizeMode="middle"
        numberOfLines={1}
        style={styles.texts}
      >
        {address}
      </Typography>
      <Icon color={colors.iconSecondary} name={isCopied ? 'copied' : 'copy'} size={20} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  delete: { height: 36 },
  identity: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16 },
  texts: { flex: 1 },
  address: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48, paddingHorizontal: 16 },
});

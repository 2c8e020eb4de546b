/*
 * Shows the form for one signature inside a sheet. The values live in the form from
 * `useSignatureEditor`: the inputs and switches read from it and write back through `form.set`,
 * and the save button calls `form.submit`. Two actions take a detour through a confirmation sheet:
 * replacing another default, and deletion. The signatures in the store are needed beside the form,
 * to find the present default and the aliases that are already in use. The alias picker gets the
 * form's ids when it opens and hands back a new list through `onChange`.
 */
import { type Ref, useMemo, useRef } from 'react';
import { Keyboard, StyleSheet, type TextInput, View } from 'react-native';
import { useAppSelector } from '@/store/hooks';
import { Button, Touchable } from '@/ui/controls';
import { GlassIconButton } from '@/ui/glass';
import { Glyph } from '@/ui/icons';
import { FieldLabel, Input } from '@/ui/inputs';
import { SettingsCardRow, SettingsGroup, SheetPage, SubjectSheet, type SubjectSheetHandle } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getKnownAddresses } from '../known/known';
import type { AliasRecord, SignatureRecord } from '../types';
import { describeAssignment, getTakenAliasIds, isAliasEligible, sortAliases } from './aliasAssignment';
import { DefaultSignatureConfirmationSheet, DeleteSignatureConfirmationSheet } from './ConfirmationSheets';
import { SignatureAliasPickerSheet } from './SignatureAliasPickerSheet';
import { useSignatureEditor } from './useSignatureEditor';

const EXAMPLE =
  'e.g.\nBest regards,\nJane Doe\nProject manager\n12 Harbour Street, Springfield\n+1 555 010 0199';

/**
 * Serves both `SubjectSheet` and the page header, so the two titles can't differ.
 */
const getTitle = (signature: SignatureRecord | undefined) => (signature ? 'Edit Signature' : 'Add Signature');

/** Edits a signature, or writes a new one if opened without one. */
export const ManageSignatureSheet = ({
  ref,
}: {
  ref: Ref<SubjectSheetHandle<SignatureRecord | undefined>>;
}) => (
  <SubjectSheet ref={ref} title={getTitle}>
    {(signature, close) => <ManageSignature onClose={close} signature={signature} />}
  </SubjectSheet>
);

/**
 * The hooks sit in this component and not in the render function above, because hooks need a
 * component of their own. `signature` is undefined for a new one, which also hides the delete
 * button.
 */
function ManageSignature({ signature, onClose }: { signature?: SignatureRecord; onClose: () => void }) {
  const signatures = useAppSelector((state) => state.signature.data);
  const deleteSheet = useRef<BottomSheetHandle>(null);
  const defaultSheet = useRef<BottomSheetHandle>(null);
  // The keys match the form's field names, so `showField` can find the input to focus by name. The
  // object is new on each render, but the refs in it persist.
  const fields = { name: useRef<TextInput>(null), content: useRef<TextInput>(null) };
  const { form, isDeleting, remove } = useSignatureEditor({
    signature,
    close: onClose,
    showField: (name) => fields[name].current?.focus(),
  });
  const { isDefault, appendVorlixSignature } = form.values;

  // The edited signature is left out, so switching its own default off and on again asks nothing.
  // A new signature has no id, so whichever default exists counts as another one.
  const otherDefault = signatures.find((other) => other.isDefault && other.id !== signature?.id);
  // Switching off, or switching on with no other default, changes the form at once. Otherwise the
  // form stays as it is until the sheet is confirmed: if "Work" is the default and the user
  // switches on "Home", the toggle still shows off, since its value comes from the form, and
  // "Cancel" has nothing to undo.
  const switchDefault = (value: boolean) => {
    if (!value || !otherDefault) return form.set('isDefault', value);
    Keyboard.dismiss();
    void defaultSheet.current?.present();
  };
  // Only opens the confirmation; `remove` runs from that sheet's "Delete" button.
  const askForDeletion = () => {
    Keyboard.dismiss();
    void deleteSheet.current?.present();
  };
  return (
    <SheetPage
      backLabel="Close signature"
      onBack={onClose}
      right={<GlassIconButton accessibilityLabel="Close signature" icon="close" onPress={onClose} />}
      title={getTitle(signature)}
    >
      <View>
        <Input
          {...form.field('name')}
          ref={fields.name}
          isBottomSheet
          label="Name of signature"
          placeholder="e.g. For work"
        />
        <Input
          {...form.field('content')}
          ref={fields.content}
          inputStyle={styles.text}
          isBottomSheet
          label="Signature"
          multiline
          placeholder={EXAMPLE}
        />
      </View>
      <SettingsGroup>
        <SettingsCardRow
          label="Use this signature as default"
          subtitle="It will appear on emails without signature assigned to alias"
          toggle={{ value: isDefault, onValueChange: switchDefault }}
        />
      </SettingsGroup>
      {!isDefault && (
        <AliasAssignment
          aliasIds={form.values.aliases}
          onChange={(ids) => form.set('aliases', ids)}
          signatureId={signature?.id}
        />
      )}
      <SettingsGroup>
        <SettingsCardRow
          label="Show Vorlix Mail signature"
          subtitle="Appears right after your custom signature"
          toggle={{
            value: appendVorlixSignature,
            onValueChange: (value) => form.set('appendVorlixSignature', value),
          }}
        />
      </SettingsGroup>
      <View style={styles.buttons}>
        <Button fullWidth loading={form.isPending} onPress={() => void form.submit()} title="Save changes" />
        {signature && (
          <Button
            disabled={isDeleting}
            fullWidth
            loading={isDeleting}
            onPress={askForDeletion}
            title="Delete signature"
            variant="text"
          />
        )}
      </View>
      <DefaultSignatureConfirmationSheet
        ref={defaultSheet}
        currentDefaultName={otherDefault?.name.trim() || 'Signature'}
        onConfirm={() => form.set('isDefault', true)}
      />
      <DeleteSignatureConfirmationSheet ref={deleteSheet} isDeleting={isDeleting} onConfirm={remove} />
    </SheetPage>
  );
}

/**
 * One shared array, so that `aliases` keeps its identity while no addresses are known. A fresh
 * `[]` on each render would make the `useMemo` for `eligible` run every time.
 */
const NO_ALIASES: readonly AliasRecord[] = [];

interface AliasAssignmentProps {
  /**
   * Missing for a signature that hasn't been created yet.
   */
  signatureId?: string;
  aliasIds: readonly string[];
  onChange: (aliasIds: string[]) => void;
}

function AliasAssignment({ signatureId, aliasIds, onChange }: AliasAssignmentProps) {
  const { colors } = useTheme();
  const picker = useRef<SubjectSheetHandle<readonly string[]>>(null);
  // Null means that the addresses aren't known, which disables the selector below; an empty list
  // leaves it usable.
  const known = useAppSelector(getKnownAddresses);
  const aliases = known ?? NO_ALIASES;
  const signatures = useAppSelector((state) => state.signature.data);
  // `filter` returns a new array, so the in-place `sort` doesn't reorder the list that the
  // selector returned.
  const eligible = useMemo(() => aliases.filter(isAliasEligible).sort(sortAliases), [aliases]);
  // The edited signature's own aliases don't count as taken, or the user couldn't deselect and
  // reselect them. Without an id, the aliases of all signatures are taken.
  const taken = useMemo(() => getTakenAliasIds(signatures, signatureId), [signatures, signatureId]);
  // The picker starts from the ids in the form, including changes that haven't been saved.
  const present = () => {
    Keyboard.dismiss();
    picker.current?.present(aliasIds);
  };
  // While no addresses are known, a single id reads "1 alias assigned"; its address replaces that
  // text once the list contains it.
  const text = describeAssignment(aliasIds, aliases);
  return (
    <View>
      <FieldLabel label="Assign to alias" optional />
      <Touchable
        accessibilityLabel={`Assign to alias, ${text}`}
        disabled={known === null}
        onPress={present}
        style={[styles.selector, { backgroundColor: colors.bgSurface }]}
      >
        <Typography numberOfLines={1} style={styles.selectorText}>
          {text}
        </Typography>
        <Glyph color={colors.iconSecondary} name="chevron-down" size={20} />
      </Touchable>
      <SignatureAliasPickerSheet
        ref={picker}
        aliases={eligible}
        disabledAliasIds={taken}
        onApply={onChange}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  text: { minHeight: 170 },
  selector: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    marginTop: 8,
    paddingHorizontal: 16,
    borderRadius: 16,
  },
  selectorText: { flex: 1 },
  buttons: { gap: 8 },
});

import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { Keyboard, StyleSheet, TextInput, View } from 'react-native';
import { type ChangeEnd, waitForEnd } from '@/api/changes';
import {
  FOLDER_NAME_ERRORS,
  isDuplicateFolderApiError,
  MAX_FOLDER_NAME_LENGTH,
  validateFolderName,
} from '@/mail/folders/folderNames';
import { useAppSelector } from '@/store/hooks';
import { useFittingText } from '@/ui/controls';
import { GlassControl } from '@/ui/glass';
import { useIsOpen } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { SHEET_ACCENT } from './RowBlock';

export interface FolderNameFormHandle {
  /** Focuses the field and opens the keyboard. Call it when the sheet has opened. */
  focus: () => void;
}

interface FolderNameFormProps {
  ref?: Ref<FolderNameFormHandle>;
  title: string;
  cancelLabel: string;
  saveLabel: string;
  failureText: string;
  /** The folder to rename. Absent for a new one. */
  folder?: { id: string; name: string };
  /** Completes the sentence that begins with "We can't tell yet whether". */
  whether: string;
  onSave: (name: string) => Promise<ChangeEnd>;
  onClose: () => void;
}

/** Content of a sheet that asks for a folder's name. A refused name stays in the field, to be corrected. */
export function FolderNameForm({
  ref,
  title,
  cancelLabel,
  saveLabel,
  failureText,
  folder,
  whether,
  onSave,
  onClose,
}: FolderNameFormProps) {
  const { colors } = useTheme();
  const fitting = useFittingText(TITLE_SIZE, 0.8);
  const mailboxes = useAppSelector((state) => state.mailbox.data);
  const field = useRef<TextInput>(null);
  const isOpen = useIsOpen();
  /** Until the user types, the field follows the folder's name, which another device may change. */
  const [typed = folder?.name ?? '', setTyped] = useState<string>();
  const [error, setError] = useState<string | null>(null);
  const [isSaving, setIsSaving] = useState(false);
  useImperativeHandle(ref, () => ({
    focus: () => requestAnimationFrame(() => field.current?.focus()),
  }));

  const name = typed.trim();
  const canSave = name !== '' && name !== folder?.name && !isSaving;
  const save = async () => {
    if (!canSave) return;
    const complaint = validateFolderName({ folderName: typed, mailboxes, excludeMailboxId: folder?.id });
    setError(complaint);
    if (complaint) return;
    Keyboard.dismiss();
    setIsSaving(true);
    const complain = (text: string) => (isOpen() ? setError(text) : showErrorToast(text));
    const end = await waitForEnd(onSave(name), (say) => complain(say(whether)));
    setIsSaving(false);
    // After a long wait the user may have closed this form, and opened another.
    if (end.kind === 'done' && isOpen()) onClose();
    if (end.kind !== 'failed') return;
    complain(isDuplicateFolderApiError(end.error) ? FOLDER_NAME_ERRORS.duplicate : failureText);
  };

  return (
    <View style={styles.form}>
      <View style={styles.toolbar}>
        <GlassControl
          accessibilityLabel={cancelLabel}
          padding={0}
          onPress={() => {
            Keyboard.dismiss();
            onClose();
          }}
          style={styles.control}
        >
          <Typography weight="500">Cancel</Typography>
        </GlassControl>
        <Typography
          accessibilityRole="header"
          weight="600"
          font="secondary"
          align="center"
          numberOfLines={1}
          {...fitting}
          style={styles.title}
        >
          {title}
        </Typography>
        <GlassControl
          accessibilityLabel={saveLabel}
          disabled={!canSave}
          nativeFillColor={canSave ? SHEET_ACCENT : 'rgba(120, 120, 120, 0.20)'}
          padding={0}
          onPress={save}
          style={styles.control}
        >
          <Typography weight="500" color="#FFFFFF">
            Save
          </Typography>
        </GlassControl>
      </View>
      <TextInput
        ref={field}
        value={typed}
        onChangeText={(text) => {
          setTyped(text);
          setError(null);
        }}
        onSubmitEditing={save}
        accessibilityLabel="Folder name"
        placeholder="Folder’s name"
        placeholderTextColor={colors.textTertiary}
        maxLength={MAX_FOLDER_NAME_LENGTH}
        editable={!isSaving}
        selectTextOnFocus={folder !== undefined}
        autoCorrect={false}
        autoComplete="off"
        allowFontScaling={false}
        returnKeyType="done"
        style={[styles.field, { color: colors.textPrimary, backgroundColor: colors.bgSurface }]}
      />
      {error !== null && (
        <Typography accessibilityRole="alert" variant="caption" color={colors.statusErrorMessage}>
          {error}
        </Typography>
      )}
    </View>
  );
}

const TITLE_SIZE = 22;

const styles = StyleSheet.create({
  form: { gap: 8, paddingHorizontal: 16 },
  toolbar: { height: 44, flexDirection: 'row', alignItems: 'center', gap: 8, marginBottom: 20 },
  // The buttons on both sides have the same width, so that the title is centred.
  control: { width: 84, height: 44 },
  title: { flex: 1, fontSize: TITLE_SIZE, lineHeight: 28 },
  field: {
    height: 48,
    borderRadius: 24,
    paddingHorizontal: 16,
    paddingVertical: 0,
    fontFamily: 'Inter_18pt-Regular',
    fontSize: 17,
  },
});

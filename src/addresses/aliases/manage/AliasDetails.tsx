/*
 * Draws the body that the alias screen and the alias sheet share, from whatever useAliasEditor
 * returns. Values flow down from the form, and each change goes back through form.set or toggle,
 * so nothing is stored here. The switch works in both modes, while name and description turn into
 * inputs only during editing. Inputs and switch are locked while the form is pending, so the
 * values being sent can't change under the request.
 */
import { StyleSheet, TextInput, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { useHaptics } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { RowDivider, SettingsCardRow, SettingsGroup } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { copyText, showSuccessToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { AliasIdentityRow } from '../AliasIdentityRow';
import type { AliasEditor } from './useAliasEditor';

/** Shows an alias, with fields for what can be changed. */
export function AliasDetails({ alias, form, isEditing, isToggling, toggle }: AliasEditor) {
  const { colors } = useTheme();
  const { triggerSuccess } = useHaptics();
  // These are the form's values, not the record's, so the identity row at the top follows an
  // unsaved name or switch as it changes.
  const { name, note, active } = form.values;
  // The address is not part of the form: it can be copied by a long press but not edited.
  const { address } = alias;

  const copy = async () => {
    // Without a successful copy there is neither a vibration nor a toast, so the user is not told
    // of a copy that didn't happen.
    if (!(await copyText(address))) return;
    triggerSuccess();
    showSuccessToast('Email address copied to clipboard');
  };
  return (
    <>
      <SettingsGroup>
        <AliasIdentityRow address={address} isInactive={!active} name={name} showStatusDot={active} />
      </SettingsGroup>
      <SettingsGroup>
        <SettingsCardRow
          label="Active"
          subtitle={active ? 'Emails are sent to your inbox' : "Inactive (emails aren't delivered)"}
          toggle={{ value: active, onValueChange: toggle, disabled: isToggling || form.isPending }}
        />
        <RowDivider />
        {isEditing ? <NameField form={form} /> : <SettingsCardRow label="Name" value={name} />}
        {form.errors.name && (
          <Typography
            accessibilityRole="alert"
            color={colors.statusErrorMessage}
            style={styles.error}
            variant="caption"
          >
            {form.errors.name}
          </Typography>
        )}
        <RowDivider />
        <SettingsCardRow label="Email address" onLongPress={copy} value={address} />
      </SettingsGroup>
      <SettingsGroup>
        <View style={styles.description}>
          <Typography>Description</Typography>
          {isEditing ? (
            <TextInput
              accessibilityLabel="Description"
              allowFontScaling={false}
              editable={!form.isPending}
              multiline
              onChangeText={(text) => form.set('note', text)}
              placeholder="Add a note about this alias, e.g. where it is used."
              placeholderTextColor={colors.textTertiary}
              style={[styles.text, styles.note, { color: colors.textPrimary }]}
              value={note}
            />
          ) : (
            <Typography color={note ? colors.textSecondary : colors.textTertiary} variant="description">
              {note || 'No description'}
            </Typography>
          )}
        </View>
      </SettingsGroup>
    </>
  );
}

/**
 * Name input with a button that empties it. An empty or blank name can be typed, but the form's
 * check refuses it on saving; the error text is then drawn by AliasDetails below this row, while
 * the input itself is only marked invalid. The clear button disappears for an empty name and
 * during a pending save, when form.set must not be called.
 */
function NameField({ form }: Pick<AliasEditor, 'form'>) {
  const { colors } = useTheme();
  const { name } = form.values;
  return (
    <View style={styles.nameRow}>
      <Typography>Name</Typography>
      <TextInput
        accessibilityLabel="Name"
        allowFontScaling={false}
        aria-invalid={!!form.errors.name}
        editable={!form.isPending}
        onChangeText={(text) => form.set('name', text)}
        placeholder="Add a name"
        placeholderTextColor={colors.textTertiary}
        style={[styles.text, styles.name, { color: colors.textPrimary }]}
        value={name}
      />
      {name !== '' && !form.isPending && (
        <Touchable accessibilityLabel="Clear name" hitSlop={12} onPress={() => form.set('name', '')}>
          <Glyph color={colors.iconSecondary} name="cross" size={16} />
        </Touchable>
      )}
    </View>
  );
}

/**
 * Inputs combine `text` with `name` or `note`, and the later style wins: the description is set at
 * 16 from `note`, not at the 17 from `text`.
 */
const styles = StyleSheet.create({
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 48, paddingHorizontal: 16 },
  text: { padding: 0, fontFamily: 'Inter_18pt-Regular', fontSize: 17 },
  name: { flex: 1, minWidth: 0, height: 48, textAlign: 'right' },
  error: { paddingHorizontal: 16, paddingBottom: 10 },
  description: { gap: 4, paddingHorizontal: 16, paddingVertical: 12 },
  note: { minHeight: 80, fontSize: 16, lineHeight: 21, textAlignVertical: 'top' },
});

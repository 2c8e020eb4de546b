import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, TextInput, View } from 'react-native';
import type { ComposerRecipient } from '@/mail/outbox/types';
import { ADDRESS_KEYBOARD, KEEPS_FIELD_FOCUSED, staysInside } from '@/platform/keyboardFocus';
import { shieldTaps, Touchable } from '@/ui/controls';
import { useDialog, useIsCovered } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getInterFontName } from '@/ui/typography/fontFaces';
import { RecipientChip } from './RecipientChip';
import { FIELD_NAMES } from './recipientFields';
import { Suggestions } from './Suggestions';
import { type RecipientEntryProps, useTypedRecipients } from './useTypedRecipients';

/** The field slides into its place first. */
const FOCUS_DELAY_MS = 100;

/** Fills one address field: with what is typed or pasted, or with somebody whom the user has written to. */
export function ComposerTo(props: RecipientEntryProps) {
  const { entry, recipients, onClose } = props;
  const { field, text, isEditing } = entry;
  const { colors } = useTheme();
  const name = FIELD_NAMES[field];
  const typed = useTypedRecipients(props);
  const line = useRef<ScrollView>(null);
  const input = useRef<TextInput>(null);
  const isCovered = useIsCovered();
  const dialog = useDialog({ isActive: !isCovered, onRequestClose: onClose, isInScreen: true });
  // At once for whoever types on; a phone brings up its keyboard only for a field that is in its place.
  useEffect(() => {
    input.current?.focus();
    const timer = setTimeout(() => input.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  const typeOn = () => input.current?.focus();
  const remove = (recipient: ComposerRecipient) => {
    typed.remove(recipient);
    typeOn();
  };

  return (
    <View
      ref={dialog}
      role="group"
      aria-label={`${name}: recipients`}
      style={[styles.entry, { backgroundColor: colors.bgSurface }]}
    >
      <ScrollView
        ref={line}
        {...KEEPS_FIELD_FOCUSED}
        keyboardShouldPersistTaps="always"
        // The text field stands behind the last recipient.
        onContentSizeChange={() => line.current?.scrollToEnd({ animated: false })}
        style={styles.line}
        contentContainerStyle={styles.row}
      >
        <Typography color={colors.textTertiary} style={styles.label}>{`${name}:`}</Typography>
        {!isEditing &&
          recipients.map((recipient) => (
            <View key={recipient.address} style={styles.recipient}>
              <RecipientChip
                recipient={recipient}
                onEdit={() => {
                  typed.edit(recipient);
                  typeOn();
                }}
                onRemove={() => {
                  // The next recipient comes to lie there.
                  shieldTaps();
                  remove(recipient);
                }}
              />
            </View>
          ))}
        <TextInput
          ref={input}
          // The row around it keeps the focus where it is; a press on the text moves the caret.
          {...TAKES_OWN_PRESSES}
          {...ADDRESS_KEYBOARD}
          accessibilityLabel={name}
          allowFontScaling={false}
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
          cursorColor={colors.textLink}
          selectionColor={colors.textLink}
          submitBehavior="submit"
          value={text}
          onChangeText={typed.change}
          onKeyPress={({ nativeEvent }) => {
            const last = recipients.at(-1);
            if (nativeEvent.key === 'Backspace' && text === '' && !isEditing && last) remove(last);
          }}
          onSubmitEditing={typed.finish}
          onBlur={(event) => {
            // By the Tab key one gets to the suggestions.
            if (!staysInside(dialog.current, event)) typed.leave();
          }}
          onFocus={typed.begin}
          style={[styles.input, { color: colors.textPrimary }]}
        />
      </ScrollView>
      {typed.suggestions.length > 0 && (
        <Suggestions
          suggestions={typed.suggestions}
          onPick={(person) => {
            typed.choose(person);
            typeOn();
          }}
        />
      )}
      {/* Whatever is free below leads back to the letter. */}
      <Touchable
        accessibilityLabel={`Close ${name}`}
        disabled={!typed.isBlank}
        onPress={onClose}
        style={styles.free}
      />
    </View>
  );
}

const TAKES_OWN_PRESSES: object = {
  onMouseDown: (event: { stopPropagation: () => void }) => event.stopPropagation(),
};

const styles = StyleSheet.create({
  entry: { flex: 1, paddingTop: 8, borderTopLeftRadius: 24, borderTopRightRadius: 24, overflow: 'hidden' },
  line: { flexGrow: 0, flexShrink: 0, maxHeight: '50%' },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 4, paddingHorizontal: 16 },
  recipient: { height: 40, maxWidth: '100%', justifyContent: 'center' },
  label: { fontSize: 17, lineHeight: 23 },
  input: {
    flex: 1,
    minWidth: 100,
    height: 40,
    padding: 0,
    fontFamily: getInterFontName('400'),
    fontSize: 16,
    outlineWidth: 0,
  },
  free: { flex: 1, minHeight: 24 },
});

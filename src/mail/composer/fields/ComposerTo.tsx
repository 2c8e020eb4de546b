import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, TextInput, View } from 'react-native';
import type { ComposerRecipient } from '@/mail/outbox/types';
import { ADDRESS_KEYBOARD, KEEPS_FIELD_FOCUSED, staysInside } from '@/platform/keyboardFocus';
import { keepPastedLines } from '@/platform/typedText';
import { shieldTaps, Touchable } from '@/ui/controls';
import { useDialog, useIsCovered } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getInterFontName } from '@/ui/typography/fontFaces';
import { RecipientChip } from './RecipientChip';
import { FIELD_NAMES } from './recipientFields';
import { Suggestions } from './Suggestions';
import { type RecipientEntryProps, useTypedRecipients } from './useTypedRecipients';

/** How long the field takes to slide into its place. */
const FOCUS_DELAY_MS = 100;

/** The open address field (To, Cc or Bcc), with its recipients and suggestions. */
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
  // The first `focus` catches what the user types at once. The second opens the phone's keyboard, which needs the field
  // to be in its final place.
  useEffect(() => {
    input.current?.focus();
    const timer = setTimeout(() => input.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);
  useEffect(() => keepPastedLines(input.current), []);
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
        // Keeps the text field in sight, which stands behind the last recipient.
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
                  // The next recipient moves under the finger. A double tap must not remove it too.
                  shieldTaps();
                  remove(recipient);
                }}
              />
            </View>
          ))}
        <TextInput
          ref={input}
          // The row around it keeps the focus where it is. The text field must handle its own presses to move the
          // caret.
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
            // Moving to a suggestion with the Tab key doesn't end the typing.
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
      {/* A press on the empty space below returns to the letter. */}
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

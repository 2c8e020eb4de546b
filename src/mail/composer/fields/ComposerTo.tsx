import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, TextInput, View } from 'react-native';
import { useGetSuggestionsQuery } from '@/mail/people/contactQueries';
import { ADDRESS_KEYBOARD, KEEPS_FIELD_FOCUSED, staysInside } from '@/platform/keyboardFocus';
import { useAppSelector } from '@/store/hooks';
import { Touchable } from '@/ui/controls';
import { useDialog, useIsCovered } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { getInterFontName } from '@/ui/typography/fontFaces';
import { COMPOSER_RECIPIENT_LIMITS } from '../letter';
import type { ComposerRecipient } from '../types';
import { RecipientChip } from './RecipientChip';
import {
  addRecipients,
  isEndedByBlank,
  suggestRecipients,
  takeCompleteAddresses,
  toRecipient,
  toRecipients,
} from './recipientEntry';
import { FIELD_NAMES, type RecipientEntry } from './recipientFields';
import { Suggestions } from './Suggestions';

/** The field slides into its place first. */
const FOCUS_DELAY_MS = 100;

interface ComposerToProps {
  entry: RecipientEntry;
  recipients: readonly ComposerRecipient[];
  onChangeEntry: (entry: RecipientEntry) => void;
  onChangeRecipients: (recipients: readonly ComposerRecipient[]) => void;
  onClose: () => void;
}

/** Fills one address field: with what is typed or pasted, or with somebody whom the user has written to. */
export function ComposerTo({
  entry,
  recipients,
  onChangeEntry,
  onChangeRecipients,
  onClose,
}: ComposerToProps) {
  const { colors } = useTheme();
  const { field, text, isEditing } = entry;
  const name = FIELD_NAMES[field];
  const limit = COMPOSER_RECIPIENT_LIMITS[field];
  const line = useRef<ScrollView>(null);
  const input = useRef<TextInput>(null);
  const focus = () => input.current?.focus();
  const isCovered = useIsCovered();
  const dialog = useDialog({ isActive: !isCovered, onRequestClose: onClose, isInScreen: true });
  // At once for whoever types on; a phone brings up its keyboard only for a field that is in its place.
  useEffect(() => {
    input.current?.focus();
    const timer = setTimeout(() => input.current?.focus(), FOCUS_DELAY_MS);
    return () => clearTimeout(timer);
  }, []);

  useGetSuggestionsQuery();
  const contacts = useAppSelector((state) => state.composer.suggestions);
  const ownAddress = useAppSelector((state) => state.user.data?.address);
  const [isOffering, setOffering] = useState(true);
  const suggestions = isOffering
    ? suggestRecipients({ text, recipients, isEditing, ownAddress, contacts })
    : [];

  /** Whoever finds no room stays in the text, behind `rest`. True when nothing was left there. */
  const add = (wished: readonly ComposerRecipient[], rest = ''): boolean => {
    const result = addRecipients(recipients, wished, limit);
    const left = result.left.map(({ address }) => address);
    if (left.length > 0) showErrorToast(`Too many recipients in ${name}. Maximum is ${limit}`);
    if (result.recipients !== recipients) onChangeRecipients(result.recipients);
    if (left.length < wished.length) {
      const remaining = [rest, ...left].filter(Boolean).join(', ');
      onChangeEntry({ field, text: remaining, isEditing: false });
    }
    return left.length === 0;
  };

  const typed = text.trim();
  const commit = () => typed === '' || add(toRecipients(text));

  const change = (next: string) => {
    setOffering(true);
    if (isEndedByBlank(text, next)) {
      commit();
      return;
    }
    onChangeEntry({ ...entry, text: next });
    const complete = takeCompleteAddresses(text, next);
    if (!complete) return;
    const { addresses, rest } = complete;
    add(
      addresses.map((address) => toRecipient(address)),
      rest,
    );
  };

  const leave = () => {
    setOffering(false);
    if (typed !== '') commit();
    else if (isEditing) onChangeEntry({ ...entry, isEditing: false });
    else onClose();
  };

  const remove = ({ address }: ComposerRecipient) => {
    onChangeRecipients(recipients.filter((recipient) => recipient.address !== address));
    focus();
  };

  const edit = (recipient: ComposerRecipient) => {
    const others = recipients.filter(({ address }) => address !== recipient.address);
    // What was being typed makes room for the one to correct, and isn't lost by that.
    onChangeRecipients(addRecipients(others, toRecipients(text), Number.POSITIVE_INFINITY).recipients);
    focus();
    onChangeEntry({ field, text: recipient.address, isEditing: true });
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
                onEdit={() => edit(recipient)}
                onRemove={() => remove(recipient)}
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
          onChangeText={change}
          onKeyPress={({ nativeEvent }) => {
            const last = recipients.at(-1);
            if (nativeEvent.key === 'Backspace' && text === '' && !isEditing && last) remove(last);
          }}
          onSubmitEditing={() => {
            if (commit()) onClose();
          }}
          onBlur={(event) => {
            // By the Tab key one gets to the suggestions.
            if (!staysInside(dialog.current, event)) leave();
          }}
          onFocus={() => setOffering(true)}
          style={[styles.input, { color: colors.textPrimary }]}
        />
      </ScrollView>
      {suggestions.length > 0 && (
        <Suggestions
          suggestions={suggestions}
          onPick={(one) => {
            add([toRecipient(one.address, one.name)]);
            focus();
          }}
        />
      )}
      {/* Whatever is free below leads back to the letter. */}
      <Touchable
        accessibilityLabel={`Close ${name}`}
        disabled={typed !== ''}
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

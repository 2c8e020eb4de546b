import { useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, TextInput, View } from 'react-native';
import { KEEPS_FIELD_FOCUSED } from '@/platform/keyboardFocus';
import { useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { getInterFontName } from '@/ui/typography/fontFaces';
import { useGetSuggestionsQuery } from '../composerApi';
import { COMPOSER_RECIPIENT_LIMITS } from '../letter';
import type { ComposerRecipient } from '../types';
import { RecipientChip } from './RecipientChip';
import { addRecipients, findCompleteAddresses, suggestRecipients, toRecipient } from './recipientEntry';
import { FIELD_NAMES, type RecipientEntry } from './recipientFields';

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
  const input = useRef<TextInput>(null);
  useEffect(() => {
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

  /** False where there is no room for anybody: the text then stays. */
  const add = (wished: readonly ComposerRecipient[]): boolean => {
    const result = addRecipients(recipients, wished, limit);
    if (result.isOverLimit) showErrorToast(`Too many recipients in ${name}. Maximum is ${limit}`);
    if (result.isOverLimit && result.recipients === recipients) return false;
    if (result.recipients !== recipients) onChangeRecipients(result.recipients);
    onChangeEntry({ field, text: '', isEditing: false });
    return true;
  };

  const typed = text.trim();
  const commit = () => typed === '' || add([toRecipient(typed)]);

  const change = (next: string) => {
    setOffering(true);
    const complete = findCompleteAddresses(text, next);
    onChangeEntry({ ...entry, text: next });
    if (complete.length > 0) add(complete.map((address) => toRecipient(address)));
  };

  const leave = () => {
    setOffering(false);
    if (typed !== '') commit();
    else if (isEditing) onChangeEntry({ ...entry, isEditing: false });
    else onClose();
  };

  const remove = ({ address }: ComposerRecipient) =>
    onChangeRecipients(recipients.filter((recipient) => recipient.address !== address));

  const edit = (recipient: ComposerRecipient) => {
    remove(recipient);
    onChangeEntry({ field, text: recipient.address, isEditing: true });
    input.current?.focus();
  };

  return (
    <View style={[styles.entry, { backgroundColor: colors.bgSurface }]}>
      <View {...KEEPS_FIELD_FOCUSED} style={styles.row}>
        <Typography color={colors.textTertiary} style={styles.label}>{`${name}:`}</Typography>
        {!isEditing &&
          recipients.map((recipient) => (
            <RecipientChip
              key={recipient.address}
              recipient={recipient}
              onEdit={() => edit(recipient)}
              onRemove={() => remove(recipient)}
            />
          ))}
        <TextInput
          ref={input}
          // The row around it keeps the focus where it is; a press on the text moves the caret.
          {...TAKES_OWN_PRESSES}
          accessibilityLabel={name}
          allowFontScaling={false}
          autoCapitalize="none"
          autoComplete="off"
          autoCorrect={false}
          cursorColor={colors.textLink}
          inputMode="email"
          selectionColor={colors.textLink}
          submitBehavior="submit"
          value={text}
          onChangeText={change}
          onKeyPress={(event) => {
            const { key } = event.nativeEvent;
            if (key === 'Backspace' && text === '' && !isEditing) {
              const last = recipients.at(-1);
              if (last) remove(last);
            }
            if (key === ' ' && typed !== '') {
              event.preventDefault();
              commit();
            }
          }}
          onSubmitEditing={() => {
            if (commit()) onClose();
          }}
          onBlur={leave}
          onFocus={() => setOffering(true)}
          style={[styles.input, { color: colors.textPrimary }]}
        />
      </View>
      {suggestions.length > 0 && (
        <ScrollView {...KEEPS_FIELD_FOCUSED} keyboardShouldPersistTaps="always" style={styles.suggestions}>
          {suggestions.map(({ address, name: title }) => (
            <Touchable
              key={address}
              accessibilityLabel={`${title}, ${address}`}
              onPress={() => add([toRecipient(address, title)])}
              style={[styles.suggestion, { borderColor: colors.borderDividerInSettings }]}
            >
              <Avatar name={title || address} />
              <View style={styles.texts}>
                <Typography weight="600" numberOfLines={1} style={styles.title}>
                  {title}
                </Typography>
                <Typography numberOfLines={1} color={colors.textSecondary} style={styles.address}>
                  {address}
                </Typography>
              </View>
            </Touchable>
          ))}
        </ScrollView>
      )}
      {/* Whatever is free below leads back to the letter. */}
      <Touchable
        accessibilityLabel={`Close ${name}`}
        onPress={() => {
          if (typed === '') onClose();
        }}
        style={styles.free}
      />
    </View>
  );
}

const TAKES_OWN_PRESSES: object = {
  onMouseDown: (event: { stopPropagation: () => void }) => event.stopPropagation(),
};

const styles = StyleSheet.create({
  entry: { flex: 1, paddingTop: 8 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 4, paddingHorizontal: 16 },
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
  suggestions: { flexGrow: 0, flexShrink: 1 },
  suggestion: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: StyleSheet.hairlineWidth,
  },
  texts: { flex: 1 },
  title: { fontSize: 15, lineHeight: 20 },
  address: { fontSize: 14, lineHeight: 19 },
  free: { flex: 1, minHeight: 24 },
});

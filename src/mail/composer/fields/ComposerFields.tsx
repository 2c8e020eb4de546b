/*
 * Lays out the head of the letter and reports changes through callbacks, while the values stay
 * with the parent. The recipient lists arrive under their field names, so a row finds its list by
 * recipients[field]. The state kept here decides which empty copy rows are on show: a press on a
 * link in the To row adds a field to asked, and leaving that field takes it out again.
 */
import { Fragment, memo, useState } from 'react';
import { StyleSheet, TextInput, View } from 'react-native';
import type { RecipientField } from '@/mail/outbox/sending/sendForm';
import type { ComposerForm, ComposerRecipient, FromOption } from '@/mail/outbox/types';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getInterFontName } from '@/ui/typography/fontFaces';
import { ComposerFrom } from './ComposerFrom';
import { FieldRow } from './FieldRow';
import { RecipientsRow } from './RecipientsRow';
import { FIELD_NAMES } from './recipientFields';

/**
 * Sets the order of the rows and of the links that open them.
 */
const COPY_FIELDS = ['cc', 'bcc'] as const;

interface ComposerFieldsProps extends Pick<ComposerForm, 'selectedFrom' | 'subject' | RecipientField> {
  /** True for answers and forwarded messages, which take the subject of the original. */
  hideSubject?: boolean;
  /** The address field that the user is filling. */
  openField: RecipientField | undefined;
  onSelectFrom: (option: FromOption) => void;
  onChangeSubject: (subject: string) => void;
  onChangeRecipients: (field: RecipientField, recipients: readonly ComposerRecipient[]) => void;
  onOpenEntry: (field: RecipientField, recipient?: ComposerRecipient) => void;
}

/** The letter's sender, recipients and subject. */
export const ComposerFields = memo(function ComposerFields({
  subject,
  hideSubject = false,
  onChangeSubject,
  ...people
}: ComposerFieldsProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.block, { backgroundColor: colors.bgSurface }]}>
      <People {...people} />
      {!hideSubject && (
        <FieldRow label="Subject:">
          <TextInput
            accessibilityLabel="Subject"
            allowFontScaling={false}
            cursorColor={colors.textLink}
            selectionColor={colors.textLink}
            value={subject}
            onChangeText={onChangeSubject}
            style={[styles.subject, { color: colors.textPrimary }]}
          />
        </FieldRow>
      )}
    </View>
  );
});

/**
 * Leaves out the subject props. If the subject were passed on, memo would see a change at each
 * typed letter.
 */
type PeopleProps = Omit<ComposerFieldsProps, 'subject' | 'hideSubject' | 'onChangeSubject'>;

/** A component of its own, so that typing the subject doesn't render sender and recipients again. */
const People = memo(function People({
  selectedFrom,
  openField,
  onSelectFrom,
  onChangeRecipients,
  onOpenEntry,
  ...recipients
}: PeopleProps) {
  const { colors } = useTheme();
  // Fields whose link was pressed. A field with recipients is shown even when it isn't listed
  // here.
  const [asked, setAsked] = useState<readonly RecipientField[]>([]);
  // A Cc or Bcc row that the user opened and left empty is hidden again.
  const [lastOpen, setLastOpen] = useState(openField);
  // Setting state during render makes React render again at once, before the old rows reach the
  // screen; the comparison ends the loop. When openField goes from cc to undefined, asked turns
  // from ['cc'] into [], and the Cc row stays only if it has recipients.
  if (openField !== lastOpen) {
    setLastOpen(openField);
    if (lastOpen) setAsked(asked.filter((field) => field !== lastOpen));
  }
  const shown = COPY_FIELDS.filter(
    (field) => recipients[field].length > 0 || asked.includes(field) || field === openField,
  );
  // With a recipient in cc and nothing else open or asked for, shown is ['cc'] and hidden is
  // ['bcc'], so the To row offers one link and no dot.
  const hidden = COPY_FIELDS.filter((field) => !shown.includes(field));
  const row = { onOpen: onOpenEntry, onChange: onChangeRecipients };

  return (
    <>
      <ComposerFrom selectedFrom={selectedFrom} onSelectFrom={onSelectFrom} />
      <RecipientsRow {...row} field="to" recipients={recipients.to}>
        {hidden.map((field, index) => (
          <Fragment key={field}>
            {index > 0 && (
              <Typography aria-hidden color={colors.textSecondary}>
                ·
              </Typography>
            )}
            <Touchable
              accessibilityLabel={`Add ${FIELD_NAMES[field]}`}
              hitSlop={{ top: 12, bottom: 12, left: 3, right: 3 }}
              onPress={() => setAsked([...asked, field])}
            >
              <Typography color={colors.textSecondary}>{FIELD_NAMES[field]}</Typography>
            </Touchable>
          </Fragment>
        ))}
      </RecipientsRow>
      {shown.map((field) => (
        <RecipientsRow {...row} key={field} field={field} recipients={recipients[field]} />
      ))}
    </>
  );
});

const styles = StyleSheet.create({
  block: { paddingHorizontal: 16, borderRadius: 24 },
  subject: {
    flex: 1,
    minWidth: 0,
    height: 36,
    padding: 0,
    fontFamily: getInterFontName('400'),
    fontSize: 16,
    outlineWidth: 0,
  },
});

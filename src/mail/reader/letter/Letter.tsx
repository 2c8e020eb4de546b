/*
 * Shows a message as a card: its header, a warning where the message is suspicious, and its text.
 * The text is the message's HTML reduced to plain words, so no page is laid out and nothing of the
 * sender's styling appears. What stands below the header depends on the loading state first, then
 * on a failure, then on the text.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { FullMessage } from '@/mail/bodies/types';
import { htmlToPlainText } from '@/smartcards/htmlText';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { MessageHeader } from '../header/MessageHeader';
import type { EmailDetails } from '../message/displayRecord';
import { LetterPlaceholder } from './LetterPlaceholder';
import { SuspiciousBanner } from './SuspiciousBanner';

interface LetterProps {
  message: FullMessage | undefined;
  details: EmailDetails | null;
  /** Said in the place of the letter. */
  failure: string | undefined;
  isLoading: boolean;
  isSuspicious: boolean;
}

/**
 * Fills the sender's place until the details arrive; the header is told then that it is loading.
 */
const NOBODY = { name: '', email: '' };

/** The open message itself. */
export function Letter({ message, details, failure, isLoading, isSuspicious }: LetterProps) {
  const { colors } = useTheme();
  // While loading, the conversion is skipped, as the placeholder covers the text anyway. It runs
  // again only for other details or when loading ends.
  const text = useMemo(
    () => (details && !isLoading ? htmlToPlainText(details.html) : ''),
    [isLoading, details],
  );
  // The header can be complete before the text: with details at hand it is filled even while
  // isLoading still holds.
  return (
    <View style={[styles.card, { backgroundColor: colors.bgSurface }]}>
      {(details || isLoading) && (
        <MessageHeader
          hideActions
          from={details?.from ?? NOBODY}
          to={details?.to ?? []}
          cc={details?.cc}
          bcc={details?.bcc}
          date={details?.date ?? ''}
          answered={message?.answered}
          forwarded={message?.forwarded}
          onReply={() => {}}
          isLoading={!details}
        />
      )}
      {isSuspicious && <SuspiciousBanner />}
      {isLoading ? (
        <LetterPlaceholder />
      ) : failure ? (
        <Typography align="center" color={colors.statusErrorMessage}>
          {failure}
        </Typography>
      ) : (
        <Typography selectable>{text || 'No content'}</Typography>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 24, paddingHorizontal: 16, paddingTop: 16, paddingBottom: 72 },
});

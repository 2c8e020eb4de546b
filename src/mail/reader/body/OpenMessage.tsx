/*
 * Lays out the open message as a card and decides what stands under its header: placeholder, error
 * text, load notice or the text itself. The text comes from the system template first, then from
 * the HTML of `details`, then from the plain body. HTML goes to `ReaderBody`; the height it
 * reports is cached and handed back as the known height when the message is shown again.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import type { FullMessage } from '@/mail/records';
import { checkEmailForSuspicious } from '@/mailSafety/suspiciousSender';
import { useIsSettled } from '@/navigation/useIsSettled';
import { SCREENS_SLIDE_IN } from '@/platform/screenTransition';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useTranslatedHtml } from '../aiTools/useTranslatedHtml';
import { MessageHeader } from '../header/MessageHeader';
import type { EmailDetails, Envelope } from '../message/displayRecord';
import type { LoadFailure } from '../message/loadFailure';
import { readerHeightCache } from '../page/readerHeightCache';
import { BodyPlaceholder } from './BodyPlaceholder';
import { ReaderBody } from './ReaderBody';
import { SuspiciousBanner } from './SuspiciousBanner';
import { getColorMode } from './useBodyPage';
import { useTemplateBodyHtml } from './useTemplateBodyHtml';

interface OpenMessageProps {
  message: FullMessage | undefined;
  /**
   * Fills the header and doesn't depend on `message`, so sender and date can be shown while the
   * text is still loading.
   */
  envelope: Envelope | null;
  details: EmailDetails | null;
  /** Why a sealed text can't be read. Shown in place of the text. */
  failure: string | undefined;
  /** Why the message isn't loaded. */
  loadFailure: LoadFailure | null;
  isLoading: boolean;
  isSuspicious: boolean;
  /** Other messages of the thread follow below. */
  hasNext: boolean;
  minHeight: number;
  /**
   * Should stay the same function between renders, because a new one defeats the memo around the
   * card.
   */
  onRetry: () => void;
}

/**
 * Stands in for the sender while there is no envelope; the header is then told that it is loading.
 */
const NOBODY = { name: '', address: '' };
const nothing = () => {};

/** The open message: its header and its text. */
export const OpenMessage = memo(function OpenMessage(props: OpenMessageProps) {
  const { message, envelope, details, failure, loadFailure, isSuspicious } = props;
  const { hasNext, minHeight, onRetry } = props;
  const { colors } = useTheme();
  const template = useTemplateBodyHtml(message);
  // Until this is true, `ReaderBody` prepares the text but shows only its placeholder.
  const isScreenSettled = useIsSettled(!SCREENS_SLIDE_IN);
  // A load failure ends the waiting even if the template is still being fetched. Otherwise the
  // placeholder would stand above the notice.
  const isPending = !loadFailure && (props.isLoading || template.isLoading);
  // Only the last card of a thread fills the screen: with a `minHeight` of 300 it is at least 460
  // high, with 700 it is 700. When others follow, it shrinks to its content.
  return (
    <View
      style={[
        styles.card,
        {
          backgroundColor: colors.bgSurface,
          minHeight: hasNext ? 0 : Math.max(minHeight, MIN_CARD_HEIGHT),
          paddingBottom: hasNext ? 24 : 72,
        },
      ]}
    >
      {(envelope || isPending) && (
        <MessageHeader
          hideActions
          from={envelope?.from ?? NOBODY}
          to={envelope?.to ?? []}
          cc={envelope?.cc}
          bcc={envelope?.bcc}
          date={envelope?.date ?? ''}
          answered={message?.answered}
          forwarded={message?.forwarded}
          onReply={nothing}
          isLoading={!envelope}
        />
      )}
      {isSuspicious && <SuspiciousBanner />}
      {isPending && <BodyPlaceholder />}
      {!isPending && failure && (
        <Typography align="center" color={colors.statusErrorMessage}>
          {failure}
        </Typography>
      )}
      {loadFailure && <LoadNotice failure={loadFailure} onRetry={onRetry} />}
      {!isPending && !failure && !loadFailure && (
        <MessageText
          message={message}
          details={details}
          template={template}
          isScreenSettled={isScreenSettled}
        />
      )}
    </View>
  );
});

/**
 * The retry button is left out when `isGone` is set.
 */
function LoadNotice({ failure, onRetry }: { failure: LoadFailure; onRetry: () => void }) {
  const { colors } = useTheme();
  return (
    <View accessibilityRole="alert" style={styles.notice}>
      <Typography align="center" color={colors.textSecondary}>
        {failure.text}
      </Typography>
      {!failure.isGone && (
        <Touchable hitSlop={8} onPress={onRetry}>
          <Typography weight="600" color={colors.textLink}>
            Try again
          </Typography>
        </Touchable>
      )}
    </View>
  );
}

interface MessageTextProps extends Pick<OpenMessageProps, 'message' | 'details'> {
  template: ReturnType<typeof useTemplateBodyHtml>;
  isScreenSettled: boolean;
}

function MessageText({ message, details, template, isScreenSettled }: MessageTextProps) {
  // `||` rather than `??`, because a missing template is an empty string and must fall through to
  // the sender's HTML.
  const html = template.html || details?.html || '';
  // Called before the early returns, since React needs the same hooks in the same order on each
  // render.
  const translatedHtml = useTranslatedHtml(message);
  // While the password is being asked for, "No content" would be wrong.
  if (!message || !details) return null;
  // A message without HTML needs no web page: its body is drawn as native text.
  if (!html) return <Typography style={styles.plain}>{details.body || 'No content'}</Typography>;
  const { mailbox, id } = message;
  // `isTemplate` goes by the loaded template and not by `templateType`. A system message whose
  // template came back empty shows the HTML of `details`, which is then searched for quotes and
  // plain links like any other.
  return (
    <ReaderBody
      mailboxId={mailbox}
      messageId={String(id)}
      html={html}
      translatedHtml={translatedHtml}
      attachments={details.attachments}
      isTemplate={template.html !== ''}
      colorMode={getColorMode(message)}
      isScreenSettled={isScreenSettled}
      cardSource={{ details, isFromImpostor: checkEmailForSuspicious(message.from) }}
      minHeight={MIN_TEXT_HEIGHT}
      knownHeight={readerHeightCache.get(mailbox, id)}
      onReady={(height) => readerHeightCache.set(mailbox, id, height)}
      onCopyTemplate={template.copy}
    />
  );
}

/**
 * Applies to the page of the text alone; the card has its own least height, which includes the
 * header.
 */
const MIN_TEXT_HEIGHT = 100;
/** The card's least height, also for a message of one line. */
const MIN_CARD_HEIGHT = 460;

const styles = StyleSheet.create({
  card: { borderRadius: 24, overflow: 'hidden', paddingHorizontal: 16, paddingTop: 16 },
  notice: { alignItems: 'center', gap: 12, paddingHorizontal: 16, paddingVertical: 24 },
  plain: { padding: 16 },
});

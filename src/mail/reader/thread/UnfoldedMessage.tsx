/*
 * Shows a whole message inside the thread: header, text and attachments. Opened content, once
 * available, goes two ways: into `details`, which feeds the header, the text and the chips, and
 * into `readable`, which the callbacks carry to the parent. `MessageText` chooses between a
 * notice, plain text, a placeholder and the rendered page, and reports when there is something to
 * read. The card mounts this component on unfolding and removes it on folding, so its refs and
 * effects start afresh each time.
 */
import { type RefObject, useEffect, useMemo, useRef } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { useGetMessageQuery } from '@/mail/lists/messageApi';
import type { FullMessage } from '@/mail/records';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useTranslatedHtml } from '../aiTools/useTranslatedHtml';
import { listFiles } from '../attachments/attachmentGroups';
import { BodyPlaceholder } from '../body/BodyPlaceholder';
import { ReaderBody } from '../body/ReaderBody';
import { SuspiciousBanner } from '../body/SuspiciousBanner';
import { getColorMode } from '../body/useBodyPage';
import { useTemplateBodyHtml } from '../body/useTemplateBodyHtml';
import { MessageHeader } from '../header/MessageHeader';
import { buildEmailDetailsFromMessage, type EmailDetails, readEnvelope } from '../message/displayRecord';
import { isSuspiciousMessage } from '../message/suspicion';
import { useFullBody } from '../message/useFullBody';
import type { CardPress } from './FoldedMessage';
import { ThreadAttachmentThumbs } from './ThreadAttachmentThumbs';
import type { ThreadRow, ThreadRowHandlers } from './types';
import { useOpenedContent } from './useOpenedContent';
import { useRowPreview } from './useRowPreview';
import type { ThreadSelection } from './useThreadSelection';

interface UnfoldedMessageProps extends ThreadRowHandlers {
  row: ThreadRow;
  message: FullMessage;
  /** The text's height when the message was last unfolded. */
  textHeight: RefObject<number | null>;
  press: CardPress;
  selection: ThreadSelection;
}

/** An unfolded message of the thread. Its buttons act on this message, whichever one is open. */
export function UnfoldedMessage({
  row,
  message,
  textHeight,
  press,
  selection,
  ...handlers
}: UnfoldedMessageProps) {
  const { isSelecting, isSelected, toggle } = selection;
  const folder = useAppSelector((state) => state.mailbox.data.find(({ id }) => id === row.mailbox));
  const { content, hasFailed } = useOpenedContent(message);
  const query = useGetMessageQuery({ mailbox: message.mailbox, id: message.id });
  useFullBody(message, query);
  const details = useMemo(() => buildEmailDetailsFromMessage(message, content), [message, content]);
  // `details` is null while the message is sealed. The envelope is then read from the message
  // itself, so the header doesn't wait for decryption.
  const envelope = details ?? readEnvelope(message);
  /** Contains the decrypted text, so that an answer quotes that. */
  const readable = useMemo(
    () => (content === null ? message : { ...message, html: [content] }),
    [message, content],
  );
  // Runs on mounting, when `readable` may still be the sealed message. `onThreadContentReady`
  // passes it again later.
  const tellUnfolded = useStableCallback(() => handlers.onThreadUnfold(row, readable));
  // React runs a child's effects before its parent's. For a message that has no page from the
  // start, `onThreadContentReady` thus comes before this call, and the parent can't rely on the
  // opposite order.
  useEffect(() => tellUnfolded(), [tellUnfolded]);

  // These are hooks, so they have to run on every render and in this order, even while the header
  // hides its actions.
  const ask = {
    reply: useStableCallback(() => handlers.onReply(row, readable)),
    star: useStableCallback(() => handlers.onStarPress(row)),
    menu: useStableCallback((anchor?: Parameters<ThreadRowHandlers['onMessageMenuPress']>[2]) =>
      handlers.onMessageMenuPress(row, readable, anchor),
    ),
  };
  // Null while the message is sealed, so no chips are shown until it has been opened.
  const attachments = useMemo(() => details && listFiles(details.attachments, details.html), [details]);
  // The outer `Pressable` makes the whole header area respond to a touch, but is hidden from
  // screen readers and the tab order. The inner one carries the label and the focus. It comes
  // first and fills the area, so the header's own buttons lie above it and keep their presses.
  return (
    <View style={styles.message}>
      <Pressable {...press} accessible={false} tabIndex={-1} style={styles.header}>
        <Pressable
          {...press}
          accessibilityRole="button"
          accessibilityLabel={`Fold message from ${envelope.from.name || 'Unknown'}`}
          aria-expanded
          style={styles.fold}
        />
        <MessageHeader
          from={envelope.from}
          to={envelope.to}
          cc={envelope.cc}
          bcc={envelope.bcc}
          date={envelope.date || row.idate || ''}
          answered={row.answered}
          forwarded={row.forwarded}
          onReply={ask.reply}
          canReply={!message.templateType}
          onMessageMenuPress={ask.menu}
          onStarPress={ask.star}
          isStarred={row.flagged}
          onAvatarPress={toggle}
          hideActions={isSelecting}
          showMenuButton={!isSelecting}
          selectionState={isSelecting ? (isSelected ? 'selected' : 'unselected') : null}
        />
      </Pressable>
      {isSuspiciousMessage(message.from ?? row.from, folder) && <SuspiciousBanner isInThread />}
      <MessageText
        row={row}
        message={message}
        details={details}
        isUnreadable={hasFailed}
        textHeight={textHeight}
        onShown={() => handlers.onThreadContentReady(row, readable)}
      />
      {attachments && attachments.length > 0 && (
        <ThreadAttachmentThumbs
          attachments={attachments}
          mailboxId={message.mailbox}
          messageId={String(message.id)}
          onOpen={(attachment) => handlers.onOpenAttachment(message, attachment)}
        />
      )}
    </View>
  );
}

interface MessageTextProps extends Pick<UnfoldedMessageProps, 'row' | 'message' | 'textHeight'> {
  /** Null while the message is sealed. */
  details: EmailDetails | null;
  /** No key on this device opens the message. */
  isUnreadable: boolean;
  /** The message's content is on screen. */
  onShown: () => void;
}

function MessageText({ row, message, details, isUnreadable, textHeight, onShown }: MessageTextProps) {
  const { colors } = useTheme();
  const preview = useRowPreview(row);
  const template = useTemplateBodyHtml(message);
  const translatedHtml = useTranslatedHtml(message);
  // A template's page takes precedence over the message's own. An empty string means that there is
  // no page, or none yet.
  const html = template.html || details?.html || '';
  const isSealed = message.encryptionType === 'v2v' && !details;
  // True once it is settled that no page will come. A loading template or a running decryption
  // keeps it false; a failed decryption makes it true, since its notice is then the final content.
  const hasNoPage = html === '' && !template.isLoading && (!isSealed || isUnreadable);

  /**
   * Calls `onShown` once for each unfolding. If it were called for pictures that arrive later, the thread would scroll
   * back here.
   */
  const wasAnnounced = useRef(false);
  // Reached from two sides: the effect below for messages without a page, and `onReady` for those
  // with one.
  const announce = useStableCallback(() => {
    if (wasAnnounced.current) return;
    wasAnnounced.current = true;
    onShown();
  });
  // An effect, so the text or the notice is already rendered when the parent hears of it.
  useEffect(() => {
    if (hasNoPage) announce();
  }, [hasNoPage, announce]);

  // Must come before the test of `hasNoPage`, which is also true for an unreadable message and
  // would show the preview in place of the notice.
  if (isSealed) {
    return (
      <Typography color={colors.textSecondary}>
        {isUnreadable ? 'This encrypted message could not be decrypted on this device.' : 'Decrypting…'}
      </Typography>
    );
  }
  if (hasNoPage) {
    // The plain text is used only for a message without encryption. Any other falls back to the
    // preview, then to the fixed words.
    return <Typography>{(!message.encryptionType && message.text) || preview || '(No content)'}</Typography>;
  }
  // At this point the page can be empty only because the template is still loading.
  if (html === '') return <BodyPlaceholder />;
  return (
    <ReaderBody
      mailboxId={message.mailbox}
      messageId={String(message.id)}
      html={html}
      translatedHtml={translatedHtml}
      attachments={details?.attachments ?? NO_ATTACHMENTS}
      isTemplate={template.html !== ''}
      isInThread
      colorMode={getColorMode(message)}
      minHeight={MIN_TEXT_HEIGHT}
      knownHeight={textHeight.current}
      onReady={(height) => {
        // The ref belongs to the card and outlives this component, so the next unfolding can start
        // with this height. Writing to it causes no render.
        textHeight.current = height;
        announce();
      }}
      onCopyTemplate={template.copy}
    />
  );
}

/**
 * One shared array, because a new `[]` on each render would look like a changed prop to
 * `ReaderBody`.
 */
const NO_ATTACHMENTS: EmailDetails['attachments'] = [];
const MIN_TEXT_HEIGHT = 100;

/**
 * The header's negative margins cancel its padding and the card's. The content stays where it is,
 * while the pressable area reaches the card's edges.
 */
const styles = StyleSheet.create({
  message: { padding: 16, gap: 8 },
  header: { margin: -16, marginBottom: -8, padding: 16, paddingBottom: 8 },
  fold: { ...StyleSheet.absoluteFill },
});

/*
 * Puts a message's attachments side by side in a row that scrolls sideways. Each chip gets the
 * same mailbox and message ids, so all attachments must belong to one message.
 */
import { ScrollView, StyleSheet } from 'react-native';
import type { MessageAttachment } from '@/mail/records';
import { AttachmentChip } from './AttachmentChip';

interface ThreadAttachmentThumbsProps {
  attachments: readonly MessageAttachment[];
  mailboxId: string;
  messageId: string;
  onOpen: (attachment: MessageAttachment) => void;
}

export function ThreadAttachmentThumbs({
  attachments,
  mailboxId,
  messageId,
  onOpen,
}: ThreadAttachmentThumbsProps) {
  // Otherwise an empty row would still add its top margin.
  if (attachments.length === 0) return null;
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={styles.chips}
    >
      {attachments.map((attachment) => (
        <AttachmentChip
          key={attachment.id}
          attachment={attachment}
          mailboxId={mailboxId}
          messageId={messageId}
          onOpen={onOpen}
        />
      ))}
    </ScrollView>
  );
}

/**
 * A `ScrollView` grows by default. Without `flexGrow: 0` the row could take up free height below
 * the chips.
 */
const styles = StyleSheet.create({
  row: { marginTop: 4, flexGrow: 0 },
  chips: { gap: 8 },
});

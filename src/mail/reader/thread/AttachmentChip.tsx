/*
 * Shows one attachment as a small pressable chip with an icon, its name and a size text. The
 * download status from the attachment cache drives the whole chip: it decides between file icon
 * and progress ring, between the two spoken labels, and between opening and cancelling. The chip
 * starts no download itself but hands the attachment to `onOpen`.
 */
import { StyleSheet, View } from 'react-native';
import { DownloadProgressRing } from '@/attachments';
import { cancelAttachmentDownload, getAttachmentKey, useAttachmentStatus } from '@/attachments/cache';
import { formatFileSize } from '@/attachments/fileSizes';
import type { MessageAttachment } from '@/mail/records';
import { Touchable } from '@/ui/controls';
import { AttachmentIcon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getSizeText } from './chipTexts';

interface AttachmentChipProps {
  attachment: MessageAttachment;
  mailboxId: string;
  messageId: string;
  onOpen: (attachment: MessageAttachment) => void;
}

/** A button for one attachment. It opens the file, or cancels its download. */
export function AttachmentChip({ attachment, mailboxId, messageId, onOpen }: AttachmentChipProps) {
  const { colors } = useTheme();
  const { id, filename, size } = attachment;
  // The status is read and the download cancelled under this same key. With two different keys,
  // the chip could show one download and cancel another.
  const key = getAttachmentKey({ mailboxId, messageId, attachmentId: id });
  const status = useAttachmentStatus(key);
  // In any other state, a press opens the file.
  const isDownloading = status.state === 'downloading';
  // An empty file name falls back as well. This form stands inside a spoken sentence, hence the
  // small letter; the visible title has its own fallback.
  const name = filename || 'attachment';
  // An empty size text is dropped together with its comma. For "a.pdf" and a size text of "2 MB"
  // the label is "Open a.pdf, 2 MB", otherwise just "Open a.pdf".
  const label = [`Open ${name}`, formatFileSize(size)].filter(Boolean).join(', ');
  const sizeText = getSizeText(size, status);
  return (
    <Touchable
      accessibilityLabel={isDownloading ? `Cancel download of ${name}` : label}
      hitSlop={4}
      onPress={() => (isDownloading ? cancelAttachmentDownload(key) : onOpen(attachment))}
      style={[styles.chip, { backgroundColor: colors.bgSurfaceHovered }]}
    >
      <View style={styles.icon}>
        {isDownloading ? (
          <DownloadProgressRing
            progress={status.progress}
            size={24}
            color={colors.textPrimary}
            trackColor={colors.borderDividerStroke}
          >
            <View style={[styles.stop, { backgroundColor: colors.textPrimary }]} />
          </DownloadProgressRing>
        ) : (
          <AttachmentIcon fileName={filename} variant="medium" width={24} height={27} />
        )}
      </View>
      <View style={styles.texts}>
        <Typography numberOfLines={1} ellipsizeMode="middle" style={styles.name}>
          {filename || 'Attachment'}
        </Typography>
        {sizeText !== '' && (
          <Typography color={colors.textTertiary} numberOfLines={1} style={styles.size}>
            {sizeText}
          </Typography>
        )}
      </View>
    </Touchable>
  );
}

/**
 * The ring and the file icon share a box of 24 by 27, so the text stays in place when a download
 * starts. With both lines of text the chip is 8 + 17 + 15 + 8 = 48 high.
 */
const styles = StyleSheet.create({
  chip: {
    maxWidth: 180,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 8,
    paddingRight: 12,
    borderRadius: 12,
  },
  icon: { width: 24, height: 27, alignItems: 'center', justifyContent: 'center' },
  stop: { width: 7, height: 7, borderRadius: 1.5 },
  texts: { flexShrink: 1, minWidth: 0 },
  name: { fontSize: 13, lineHeight: 17 },
  size: { fontSize: 12, lineHeight: 15 },
});

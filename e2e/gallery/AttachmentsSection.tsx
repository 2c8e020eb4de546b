/*
 * Fetches one message and draws a row for each of its attachments, which can be opened,
 * downloaded, stopped and, for pictures, previewed. The section holds the message context and a
 * single set of attachment actions, and passes both down to the rows. Each row follows its own
 * download through the cache by key. Glass surfaces and the overlays belonging to the actions come
 * after the rows.
 */
import { useEffect, useState } from 'react';
import { Image, View } from 'react-native';
import { DownloadProgressRing, GlassSurface } from '@/attachments';
import {
  type AttachmentListItem,
  type MessageAttachmentContext,
  toAttachmentRef,
  toMessageAttachmentContext,
  useAttachmentActions,
} from '@/attachments/actions';
import { buildAttachmentRequest } from '@/attachments/attachmentRequest';
import {
  cancelAttachmentDownload,
  getAttachmentKey,
  getReadyAttachmentFile,
  useAttachmentStatus,
} from '@/attachments/cache';
import { useFileAddress } from '@/attachments/useFileAddress';
import { API_BASE_URL } from '@/deployment/environment';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { GalleryButton } from './GalleryButton';

/**
 * Used for both the attachment actions and the message request, so the two act for the same
 * account.
 */
const ALICE = { activeUserId: 'u_alice', legacyToken: 'legacy-u_alice' };

interface RowProps {
  context: MessageAttachmentContext;
  item: AttachmentListItem;
  /**
   * Created once in the section and shared by the rows, because the overlays that go with it are
   * drawn there.
   */
  actions: ReturnType<typeof useAttachmentActions>;
}

function Row({ context, item, actions }: RowProps) {
  // The status, the ready file and the stop button all use this key, so they refer to the same
  // download.
  const key = getAttachmentKey(toAttachmentRef(context, item));
  const status = useAttachmentStatus(key);
  const { colors } = useTheme();
  // Read during render, after the status hook, so a status change that redraws the row also looks
  // the file up again.
  const file = getReadyAttachmentFile(key);
  // A hook may not be called conditionally, so the condition sits in its argument: a ready
  // image/png file passes its path, while a PDF or a file that is not ready passes undefined.
  const address = useFileAddress(file?.mimeType.startsWith('image/') ? file.path : undefined);
  return (
    <View>
      <Typography>{`${item.fileName}, ${item.fileSize}: ${status.state}`}</Typography>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 16 }}>
        <GalleryButton name={`Open ${item.fileName}`} onPress={() => actions.openAttachment(context, item)} />
        <GalleryButton
          name={`More of ${item.fileName}`}
          onPress={() => actions.downloadAttachment(context, item)}
        />
        {status.state === 'downloading' && (
          <>
            <GalleryButton name={`Stop ${item.fileName}`} onPress={() => cancelAttachmentDownload(key)} />
            <DownloadProgressRing
              progress={status.progress}
              size={44}
              strokeWidth={3}
              color={colors.textPrimary}
              trackColor={colors.borderDividerStroke}
            />
          </>
        )}
      </View>
      {address && (
        <Image
          source={{ uri: address }}
          accessibilityLabel={`Picture ${item.fileName}`}
          style={{ width: 96, height: 72 }}
        />
      )}
    </View>
  );
}

/** The files of a message of Alice's, from the service that serves this page. */
export function AttachmentsSection() {
  const [context, setContext] = useState<MessageAttachmentContext>();
  const actions = useAttachmentActions(ALICE);
  // Runs once per mount. Until the answer has been converted the context stays undefined, and the
  // section shows no rows.
  useEffect(() => {
    const { uri, headers } = buildAttachmentRequest(
      `${API_BASE_URL}/mailboxes/alice-inbox/messages/90`,
      ALICE,
    );
    void fetch(uri, { headers })
      .then((answer) => answer.json())
      .then((message) => setContext(toMessageAttachmentContext(message)));
  }, []);
  return (
    <View style={{ gap: 12 }}>
      {context?.attachments.map((item) => (
        <Row key={item.id} context={context} item={item} actions={actions} />
      ))}
      <GlassSurfaces />
      {actions.overlays}
    </View>
  );
}

/**
 * One flag fades all three surfaces together. The undefined scheme leaves the choice to the theme,
 * and since it cannot serve as a React key, "theme" takes its place there.
 */
function GlassSurfaces() {
  const [isVisible, setVisible] = useState(true);
  return (
    <>
      <GalleryButton name="Fade" onPress={() => setVisible(!isVisible)} />
      {([undefined, 'dark', 'light'] as const).map((scheme) => (
        <GlassSurface
          key={scheme ?? 'theme'}
          isVisible={isVisible}
          forceColorScheme={scheme}
          style={{ padding: 20 }}
        >
          <Typography style={{ color: '#888' }}>{`Glass, ${scheme ?? 'as the theme'}`}</Typography>
        </GlassSurface>
      ))}
    </>
  );
}

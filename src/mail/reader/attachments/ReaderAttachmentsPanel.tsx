/*
 * Connects the thread's attachment groups to the generic attachments panel. Groups and download
 * states become flat rows, and the panel reports presses by row id alone, so the handlers here
 * search the groups for the file or message behind an id. While the panel is open, pictures of the
 * loaded messages are fetched ahead; their finished downloads come back through the file states
 * and give the rows thumbnails.
 */
import { useEffect, useMemo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { AttachmentsPanel, type PillPlace } from '@/attachments';
import type { AttachmentListItem, useAttachmentActions } from '@/attachments/actions';
import { cancelAttachmentDownload, isAttachmentBusy, useFileStates } from '@/attachments/cache';
import { useMailDay } from '@/ui/dates/useMailDay';
import { useStableCallback } from '@/ui/hooks';
import type { ThreadAttachmentGroup } from './attachmentGroups';
import { prefetchMessageImages } from './imagePrefetch';
import { buildPanelRows, getAttachmentKeyIn, getFileRowId, getSectionId } from './panelRows';
import { useAttachmentAuth } from './useAttachmentAuth';

interface ReaderAttachmentsPanelProps {
  open: boolean;
  onClose: () => void;
  bottom: number;
  pill: SharedValue<PillPlace>;
  groups: readonly ThreadAttachmentGroup[];
  isThreadView: boolean;
  actions: Pick<ReturnType<typeof useAttachmentActions>, 'openAttachment' | 'downloadAttachment'>;
  onShowMessage: (group: ThreadAttachmentGroup) => void;
}

/**
 * Lists the files of the whole thread. Kept apart from the bar, because it renders again with each step of a download.
 */
export function ReaderAttachmentsPanel({
  groups,
  isThreadView,
  actions,
  onShowMessage,
  ...place
}: ReaderAttachmentsPanelProps) {
  const { open, onClose } = place;
  const auth = useAttachmentAuth();
  const files = useFileStates();
  const day = useMailDay();
  // biome-ignore lint/correctness/useExhaustiveDependencies: the headings show times
  const items = useMemo(
    () => buildPanelRows(groups, isThreadView, files),
    [groups, isThreadView, files, day],
  );

  useEffect(() => {
    if (!open) return;
    // A group that is still loading has no files to fetch yet. When its message arrives `groups`
    // changes, the cleanup cancels the running tasks, and the effect starts again with the new
    // list. Closing the panel cancels them as well.
    const endings = groups
      .filter(({ loading }) => !loading)
      .map((group) => prefetchMessageImages(group, group.attachments, auth));
    return () => {
      for (const end of endings) end();
    };
  }, [open, groups, auth]);

  // Wraps an action on a file so that it can be called with a row id. The ids are compared through
  // `getFileRowId`, the same function that made them in `buildPanelRows`. If the file has left the
  // groups since, nothing happens.
  const withFile =
    (act: (group: ThreadAttachmentGroup, item: AttachmentListItem) => void) => (id: string) => {
      for (const group of groups) {
        const item = group.attachments.find((attachment) => getFileRowId(group, attachment) === id);
        if (item) return act(group, item);
      }
    };

  const openItem = useStableCallback((id: string) => {
    // A row has a trigger only when its picture is downloaded and is among the viewer's images.
    // Other files, and pictures not yet downloaded, close the panel first.
    const row = items.find((item) => item.id === id);
    const trigger = row && 'viewerTrigger' in row ? row.viewerTrigger : undefined;
    // The image viewer opens from the thumbnail and closes back into it, so the panel stays open.
    if (!trigger) onClose();
    withFile((group, item) => actions.openAttachment(group, item, trigger && { triggerId: trigger.id }))(id);
  });
  const showSection = useStableCallback((id: string) => {
    // The group is looked up by the id of its heading; the panel closes even if no group matches
    // any more.
    const group = groups.find((one) => getSectionId(one) === id);
    onClose();
    if (group) onShowMessage(group);
  });
  // One button both starts and stops a download. Whether it is busy is asked at the press, not
  // taken from the rendered row, which may lag behind.
  const saveOrStop = withFile((group, item) => {
    const key = getAttachmentKeyIn(group, item);
    if (isAttachmentBusy(key)) cancelAttachmentDownload(key);
    else actions.downloadAttachment(group, item);
  });

  return (
    <AttachmentsPanel
      {...place}
      items={items}
      action={{ kind: 'download', onPress: saveOrStop }}
      onItemPress={openItem}
      onSectionPress={showSection}
    />
  );
}

/*
 * Connects the reader's tab bar to the actions, and adds a pill that opens a panel with the
 * thread's attachments. Single-message buttons run through `act` on the target, while selection
 * buttons call `selection` directly. Whether the panel is open and where the pill was measured are
 * kept here, because the pill sits inside the bar and the panel is its sibling.
 */
import { useMemo, useState } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AttachmentsPill, usePillPlace } from '@/attachments';
import type { useAttachmentActions } from '@/attachments/actions';
import { isMailboxType } from '@/mail/folders/folderModel';
import { useAppSelector } from '@/store/hooks';
import { useContentWidth, useStableCallback } from '@/ui/hooks';
import type { ReaderActions } from './actions/readerActions';
import type { SelectionActions } from './actions/useSelectionActions';
import type { useAnswers } from './answers/useAnswers';
import type { ThreadAttachmentGroup } from './attachments/attachmentGroups';
import { ReaderAttachmentsPanel } from './attachments/ReaderAttachmentsPanel';
import type { ActionTarget } from './conversation/useActionTarget';
import type { Conversation } from './conversation/useConversation';
import { getReaderTabBarNavMetrics } from './tabBar/navMetrics';
import { ReaderTabBar, ROOM_FOR_LABEL } from './tabBar/ReaderTabBar';

interface ReaderBarProps {
  /** Null until something is known of the open message. */
  target: ActionTarget | null;
  conversation: Conversation;
  isSuspicious: boolean;
  isLoading: boolean;
  actions: ReaderActions;
  selection: SelectionActions;
  answers: ReturnType<typeof useAnswers>;
  /** The attachments of all messages in the thread. */
  attachmentGroups: readonly ThreadAttachmentGroup[];
  attachmentActions: ReturnType<typeof useAttachmentActions>;
  onShowMessage: (group: ThreadAttachmentGroup) => void;
}

/** The tab bar for the current message, or for the selected ones. */
export function ReaderBar({ target, conversation, isSuspicious, isLoading, ...props }: ReaderBarProps) {
  const { actions, answers, selection } = props;
  // Undefined without a target or when its mailbox isn't in the list; the folder is then passed on
  // as undefined to the Trash check.
  const folder = useAppSelector(({ mailbox }) =>
    mailbox.data.find(({ id }) => id === target?.message.mailbox),
  );
  // Prefers the full message to the list row. The defaults let the lengths be read even without a
  // target.
  const { to = [], cc = [] } = target?.full ?? target?.message ?? {};

  // A press without a target does nothing. `act` is a dependency of the memo below, so it has to
  // stay the same function between renders, or the handlers would be rebuilt each time.
  const act = useStableCallback((action: (on: ActionTarget) => unknown) => void (target && action(target)));
  // Keeps the handlers identical until an action, answer or selection changes, so the bar doesn't
  // get new functions whenever the panel opens or the pill is measured.
  const presses = useMemo(
    () => ({
      onReplyPress: () => act((on) => answers.reply(on, 'reply')),
      onReplyAllPress: () => act((on) => answers.reply(on, 'replyAll')),
      onForwardPress: () => act(answers.forward),
      onStarPress: () => act(actions.star),
      onTrashPress: () => act(actions.trash),
      onJunkPress: () => act(actions.junk),
      onSelectionUnreadPress: selection.markUnread,
      onSelectionStarPress: selection.star,
      onSelectionJunkPress: selection.junk,
      onSelectionTrashPress: selection.trash,
    }),
    [act, answers, actions, selection],
  );

  const { clearance, gap } = getReaderTabBarNavMetrics(useSafeAreaInsets().bottom);
  // Nothing here resets this when the pill disappears, for example during a selection; the panel
  // is unmounted then, but the flag stays.
  const [isPanelOpen, setPanelOpen] = useState(false);
  const [pill, measurePill] = usePillPlace();
  const { attachmentGroups: groups } = props;
  // One entry per attachment: groups with two and one files give three names. A file without
  // either name gives an empty string and still counts, so it can bring up the pill.
  const fileNames = useMemo(
    () =>
      groups.flatMap(({ attachments }) => attachments.map((item) => item.fileName || item.filename || '')),
    [groups],
  );
  // Governs both the pill and the panel, so the panel can't be shown without its pill. Suspicious
  // messages get neither.
  const hasPill = fileNames.length > 0 && !isLoading && !selection.isSelecting && !isSuspicious;
  const isNarrow = useContentWidth() < ROOM_FOR_LABEL;
  // The press handler closes over `isPanelOpen`, which therefore has to be a dependency; with an
  // old value a second press would open the panel again instead of closing it. The result is
  // `false` without a pill.
  const pillView = useMemo(
    () =>
      hasPill && (
        <AttachmentsPill
          fileNames={fileNames}
          isOpen={isPanelOpen}
          isCompact={isNarrow}
          onPress={() => setPanelOpen(!isPanelOpen)}
          onLayout={measurePill}
        />
      ),
    [hasPill, fileNames, isPanelOpen, isNarrow, measurePill],
  );
  // During a selection the Trash state comes from the selected messages, otherwise from the
  // target's folder.
  return (
    <>
      <ReaderTabBar
        {...presses}
        showReplyAll={conversation.hasOthers || to.length > 1 || cc.length > 0}
        canReplyOrForward={!target?.message.templateType}
        encryptionType={target?.message.encryptionType}
        isLoading={isLoading}
        isStarred={target?.message.flagged}
        isInTrash={selection.isSelecting ? selection.isInTrash : isMailboxType(folder, 'trash')}
        hasThreadSelection={selection.isSelecting}
        restrictToJunk={isSuspicious}
        attachmentsPill={pillView}
      />
      {hasPill && (
        <ReaderAttachmentsPanel
          open={isPanelOpen}
          onClose={() => setPanelOpen(false)}
          bottom={clearance + gap}
          pill={pill}
          groups={groups}
          isThreadView={conversation.hasOthers}
          actions={props.attachmentActions}
          onShowMessage={props.onShowMessage}
        />
      )}
    </>
  );
}

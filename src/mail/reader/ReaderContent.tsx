/*
 * Assembles the whole reader: it loads the message, builds the thread around it and hands both to
 * the header, the thread view and the bar. `useOpenMessage` comes first, since its result feeds
 * the conversation, and the conversation feeds prefetching, selection and the action target.
 * Unfolding or folding a row reports back through `handlers`, which change the target and the
 * scroll position. Sheets, AI tools and attachment overlays are rendered last, beside the content.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { toMessageAttachmentContext, useAttachmentActions } from '@/attachments/actions';
import type { ReaderRouteParams } from '@/mail/routeParams';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import type { MenuAnchor } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import { useReaderActions } from './actions/useReaderActions';
import { useSelectionActions } from './actions/useSelectionActions';
import { AiTools } from './aiTools/AiTools';
import { useAiTools } from './aiTools/useAiTools';
import { TranslationsContext } from './aiTools/useTranslatedHtml';
import { useAnswers } from './answers/useAnswers';
import { useAttachmentAuth } from './attachments/useAttachmentAuth';
import { useMessageFiles } from './attachments/useMessageFiles';
import { useReaderAttachments } from './attachments/useReaderAttachments';
import { OpenMessage } from './body/OpenMessage';
import type { ThreadSortOrder } from './conversation/sortThreads';
import { startsCollapsed, ThreadView } from './conversation/ThreadView';
import { useActionTarget } from './conversation/useActionTarget';
import { useConversation } from './conversation/useConversation';
import { useThreadPrefetch } from './conversation/useThreadPrefetch';
import { useThreadScroll } from './conversation/useThreadScroll';
import { Header } from './header/Header';
import { useReaderMenus } from './menus/useReaderMenus';
import { isSuspiciousMessage } from './message/suspicion';
import { UnlockSheets } from './message/UnlockSheets';
import { useLeave } from './message/useLeave';
import { useMovedElsewhere } from './message/useMovedElsewhere';
import { useOpenMessage } from './message/useOpenMessage';
import { ReaderBar } from './ReaderBar';
import type { ThreadRowHandlers } from './thread/types';
import { useBlockSheet } from './thread/useBlockSheet';

/** The height that the header, the tab bar and their gaps take. */
const AROUND_MESSAGE = 175;
/** In a window with less room than this, the open message isn't stretched. */
const LEAST_ROOM = 360;

/** The screen of an open message: the message, the rest of its thread, and the actions on them. */
export function ReaderContent({ params }: { params: ReaderRouteParams }) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const leave = useLeave();
  const [sortOrder, setSortOrder] = useState<ThreadSortOrder>('newest');
  // Kept whole as well as taken apart below, because `useMovedElsewhere` and
  // `useReaderAttachments` need the entire result.
  const opened = useOpenMessage(params, leave);
  // `known` drives the conversation, the folder and the suspicion check, whereas prefetching and
  // the encryption mark in the header wait for `message`.
  const { message, known, envelope, details, seal, isLoading, loadFailure } = opened;
  // False also when loading hasn't failed. For a message that is gone, the header menu and the
  // unlock sheets are withheld.
  const isGone = loadFailure?.isGone === true;
  const conversation = useConversation(known, params, sortOrder);
  const { next, hasOthers } = conversation;
  useMovedElsewhere(opened, conversation.own);
  // The returned function also serves as `onPressIn` of the rows, so touching a row can start its
  // loading before the press ends.
  const prefetch = useThreadPrefetch(conversation, {
    isCollapsed: startsCollapsed(conversation),
    isEnabled: message !== undefined,
  });
  // A message that is gone is withheld, so that the actions aren't offered `known` data of
  // something that no longer exists.
  const { target, unfold, update, fold } = useActionTarget(isGone ? undefined : known, message, conversation);
  const scroll = useThreadScroll();
  useMessageFiles(opened.mailbox, params.emailId, details?.attachments);
  const attachmentActions = useAttachmentActions(useAttachmentAuth());
  const { openAttachment } = attachmentActions;
  const attachmentGroups = useReaderAttachments(opened, conversation);

  // `askToBlock` goes to the menu, but the sheet it belongs to has to be rendered too, which
  // happens at the end of the screen.
  const { askToBlock, blockSheet } = useBlockSheet();
  const actions = useReaderActions({ leave, follow: opened.follow });
  const answers = useAnswers(details);
  const selection = useSelectionActions(conversation);
  const tools = useAiTools(target);
  const menus = useReaderMenus({
    hasOtherMessages: hasOthers,
    sortOrder,
    // Only two orders exist, so one menu entry can switch back and forth.
    onSort: () => setSortOrder(sortOrder === 'newest' ? 'oldest' : 'newest'),
    actions,
    selection,
    onReply: answers.reply,
    onForward: answers.forward,
    onBlock: askToBlock,
    onSummarize: tools.summarize,
    onTranslate: tools.translate,
    onListen: tools.listen,
  });
  // The target may be missing here; it is passed on unchecked, so the menu has to accept that.
  const openMenu = useStableCallback((anchor?: MenuAnchor) => menus.showHeaderMenu(target, anchor));

  // Memoized so that the thread view gets the same handlers until one of the functions they call
  // changes. Whatever a handler uses from this component must be in the dependency list, or it
  // would keep working with an old value.
  const handlers = useMemo<ThreadRowHandlers>(
    () => ({
      // The row is answered as itself, not as the message the screen was opened for, hence
      // `isOpenMessage: false`.
      onReply: (row, full) => answers.reply({ message: row, full, isOpenMessage: false }, 'reply'),
      onMessageMenuPress: menus.showMessageMenu,
      // A star needs no body, so the row is enough and `full` stays undefined.
      onStarPress: (row) => void actions.star({ message: row, full: undefined, isOpenMessage: false }),
      onPressIn: prefetch,
      onThreadUnfold: unfold,
      // Runs when an unfolded row has its content: the target receives the full message, then the
      // scroll view is told to show the row.
      onThreadContentReady(row, full) {
        update(row, full);
        scroll.showUnfolded(row);
      },
      // The counterpart of unfolding. Both the target and the scroll state have to let go of the
      // row.
      onThreadCollapse(row) {
        fold(row);
        scroll.forget(row);
      },
      // The pressed attachment is looked up again by its id, because `openAttachment` takes an
      // item together with the context it belongs to. An id that isn't in the context opens
      // nothing.
      onOpenAttachment(owner, { id }) {
        const context = toMessageAttachmentContext(owner);
        const item = context.attachments.find((attachment) => attachment.id === id);
        if (item) openAttachment(context, item);
      },
    }),
    [answers, menus.showMessageMenu, actions, prefetch, unfold, update, fold, scroll, openAttachment],
  );

  // Undefined while nothing is known of the message or its mailbox isn't in the list;
  // `isSuspiciousMessage` is called all the same.
  const folder = useAppSelector(({ mailbox }) => mailbox.data.find(({ id }) => id === known?.mailbox));
  const unseen = useAppSelector(({ mailbox }) => mailbox.selected?.unseen);
  const isSuspicious = isSuspiciousMessage(known?.from, folder);
  /** Stretches the open message down to the tab bar when it is the last one of its thread. */
  const room = height - insets.top - insets.bottom - AROUND_MESSAGE;
  // With a height of 844 and insets of 47 and 34, the room is 844 - 47 - 34 - 175 = 588, and the
  // message gets that as its minimum height. At 600 the room is 344, less than 360, so the minimum
  // is 0.
  const fillsScreen = hasOthers && next.length === 0 && room >= LEAST_ROOM;

  // The bar is present while loading even without a target, and goes away if loading ends with
  // none. From the attachments panel, the open message is reached by `showOpenMessage`; other
  // messages are found by mailbox and id, with the id converted to a number first.
  return (
    <View style={[styles.screen, { backgroundColor: colors.bgApp }]}>
      <Header
        paddingTop={Math.max(insets.top, 8)}
        mailboxCount={unseen}
        subject={envelope?.subject ?? 'No Subject'}
        encryptionType={message?.encryptionType}
        onBackPress={leave}
        onMenuPress={isGone ? undefined : openMenu}
        aiMode={target && !target.message.templateType ? 'plus' : 'none'}
        onSummarizePress={tools.summarize}
        summarizeIntroVisible={tools.summary.isIntroShown}
        summarizeLoading={tools.summary.isLoading}
        isLoading={isLoading && !envelope}
      />
      <TranslationsContext value={tools.translations.translations}>
        <ThreadView
          conversation={conversation}
          knownSize={opened.threadSize}
          scroll={scroll}
          handlers={handlers}
        >
          <OpenMessage
            message={opened.shown}
            envelope={envelope}
            details={details}
            failure={seal.failure?.text}
            loadFailure={loadFailure}
            isLoading={isLoading}
            isSuspicious={isSuspicious}
            hasNext={next.length > 0}
            minHeight={fillsScreen ? room : 0}
            onRetry={opened.refetch}
          />
        </ThreadView>
      </TranslationsContext>
      {(target || isLoading) && (
        <ReaderBar
          target={target}
          conversation={conversation}
          isSuspicious={isSuspicious}
          isLoading={isLoading && !message}
          actions={actions}
          selection={selection}
          answers={answers}
          attachmentGroups={attachmentGroups}
          attachmentActions={attachmentActions}
          onShowMessage={({ isCurrent, mailboxId, messageId }) =>
            isCurrent
              ? scroll.showOpenMessage()
              : scroll.showMessage({ mailbox: mailboxId, id: Number(messageId) })
          }
        />
      )}
      {seal.isSealed && !isGone && (
        <UnlockSheets message={message} question={seal.question} onUnlock={seal.unlock} onCancel={leave} />
      )}
      <AiTools {...tools} />
      {blockSheet}
      {attachmentActions.overlays}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });

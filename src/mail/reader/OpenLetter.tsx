/*
 * Lays out one open message between a header and a tab bar. The route parameters go to
 * `useOpenMessage`; its message feeds the conversation, and the two together yield the target that
 * the header menu and the single-message buttons act on. Buttons for selected messages go through
 * `selection` instead, which works on the conversation. The sort order is the only state held here
 * directly, and both the conversation and the menu read it.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useAppSelector } from '@/store/hooks';
import { useStableCallback } from '@/ui/hooks';
import type { MenuAnchor } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import { isMailboxType } from '../folders/folderModel';
import { useLetterActions } from './actions/useLetterActions';
import { useSelectionActions } from './actions/useSelectionActions';
import { useAnswers } from './answers/useAnswers';
import { useMessageFiles } from './attachments/useMessageFiles';
import type { ThreadSortOrder } from './conversation/sortThreads';
import { type ActionTarget, useActionTarget } from './conversation/useActionTarget';
import { useConversation } from './conversation/useConversation';
import { useThreadScroll } from './conversation/useThreadScroll';
import { Header } from './header/Header';
import { Letter } from './letter/Letter';
import { useReaderMenus } from './menus/useReaderMenus';
import { isSuspiciousMessage } from './message/suspicion';
import { UnlockSheets } from './message/UnlockSheets';
import { useIsSettled } from './message/useIsSettled';
import { useLeave } from './message/useLeave';
import { useOpenMessage } from './message/useOpenMessage';
import { ReaderTabBar } from './tabBar/ReaderTabBar';
import type { ReaderRouteParams } from './types';

/** The screen around one open message: its thread, and what can be done with all of them. */
export function OpenLetter({ params }: { params: ReaderRouteParams }) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  const { height } = useWindowDimensions();
  const leave = useLeave();
  // Until this is true, `Letter` is told that it is still loading and the attachments are held
  // back from `useMessageFiles`, even if the details have already arrived.
  const isSettled = useIsSettled();
  const [sortOrder, setSortOrder] = useState<ThreadSortOrder>('newest');
  // The parts may arrive separately, so each place waits for what it shows: the header loads until
  // there is an `envelope`, the tab bar until there is a `message`.
  const { mailbox, message, envelope, details, seal, isLoading, follow, retry } = useOpenMessage(
    params,
    leave,
  );
  const conversation = useConversation(message, params, sortOrder);
  // The target can be missing, so what uses it below goes through `act` or optional chaining.
  const { target } = useActionTarget(message, conversation);
  const scroll = useThreadScroll();
  const folders = useAppSelector((state) => state.mailbox.data);
  const unseen = useAppSelector((state) => state.mailbox.selected?.unseen);
  // The hook is called in every render, as hooks must be; `undefined` stands for attachments that
  // are not ready yet.
  useMessageFiles(mailbox, params.emailId, isSettled ? details?.attachments : undefined);

  const actions = useLetterActions({ leave, follow });
  const answers = useAnswers(details);
  const selection = useSelectionActions(conversation);
  const menus = useReaderMenus({
    hasOtherMessages: conversation.hasOthers,
    sortOrder,
    // Flips between the two orders. The new value reaches `useConversation` in the next render,
    // which then also hands the menu the new order.
    onSort: () => setSortOrder(sortOrder === 'newest' ? 'oldest' : 'newest'),
    actions,
    onReply: answers.reply,
    onForward: answers.forward,
    onBlock: () => {},
  });
  // Passes the target on even when there is none, unlike `act`, so `showHeaderMenu` has to cope
  // with that.
  const openMenu = useStableCallback((anchor?: MenuAnchor) => menus.showHeaderMenu(target, anchor));
  // Turns an action into a press handler that does nothing while there is no target. `void` drops
  // the result, so a returned promise isn't awaited.
  const act = (action: (on: ActionTarget) => unknown) => () => void (target && action(target));

  const findFolder = (id: string | undefined) => folders.find((folder) => folder.id === id);
  // Suspicion is judged by the opened message and its folder, but the Trash state below by the
  // target's folder. The two differ when the target is another message of the thread.
  const isSuspicious = isSuspiciousMessage(message?.from, findFolder(message?.mailbox));
  const isInTrash = isMailboxType(findFolder(target?.message.mailbox), 'trash');
  // The full message wins over the list row. The empty defaults cover a missing target and missing
  // fields, so the lengths can be read below: one `to`, no `cc` and no other messages hide the
  // reply-all button.
  const { to = [], cc = [] } = target?.full ?? target?.message ?? {};
  const hasNext = conversation.next.length > 0;
  /** The last message of a thread reaches down to the tab bar. */
  const restOfScreen = height - insets.top - insets.bottom - 175;
  // In a window 800 high with insets of 47 and 34, 800 - 47 - 34 - 175 leaves 544, which becomes
  // the minimum height. At 600 only 344 is left, below 360, so the minimum is 0. A message without
  // a thread isn't stretched at all.
  const fillsScreen = conversation.hasOthers && !hasNext && restOfScreen >= 360;

  // `No Subject` replaces only a missing subject; an empty one is passed on as it is. Cancelling
  // the unlock sheets leaves the screen, just like the back button.
  return (
    <View style={[styles.screen, { backgroundColor: colors.bgApp }]}>
      <Header
        paddingTop={Math.max(insets.top, 8)}
        mailboxCount={unseen}
        subject={envelope?.subject ?? 'No Subject'}
        encryptionType={message?.encryptionType}
        onBackPress={leave}
        onMenuPress={openMenu}
        isLoading={isLoading && !envelope}
      />
      <ScrollView
        ref={scroll.scrollView}
        onLayout={scroll.measureViewport}
        showsVerticalScrollIndicator={false}
        bounces={false}
        overScrollMode="never"
      >
        <Letter
          message={message}
          envelope={envelope}
          details={details}
          failure={seal.failure?.text}
          isLoading={isLoading || !isSettled}
          isSuspicious={isSuspicious}
          hasNext={hasNext}
          minHeight={fillsScreen ? restOfScreen : 0}
          onLayout={scroll.measureSection('letter')}
          onRetry={retry}
        />
      </ScrollView>
      <ReaderTabBar
        onReplyPress={act((on) => answers.reply(on, 'reply'))}
        onReplyAllPress={act((on) => answers.reply(on, 'replyAll'))}
        onForwardPress={act(answers.forward)}
        onStarPress={act(actions.star)}
        onTrashPress={act(actions.trash)}
        onJunkPress={act(actions.junk)}
        onSelectionUnreadPress={selection.markUnread}
        onSelectionStarPress={selection.star}
        onSelectionJunkPress={selection.junk}
        onSelectionTrashPress={selection.trash}
        showReplyAll={conversation.hasOthers || to.length > 1 || cc.length > 0}
        canReplyOrForward={!target?.message.templateType}
        encryptionType={target?.message.encryptionType}
        isLoading={isLoading && !message}
        isStarred={target?.message.flagged}
        isInTrash={isInTrash}
        hasThreadSelection={selection.isSelecting}
        restrictToJunk={isSuspicious}
      />
      <UnlockSheets message={message} question={seal.question} onUnlock={seal.unlock} onCancel={leave} />
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });

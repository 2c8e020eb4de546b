/*
 * Opens two context menus, one for the reader's header and one for a single message, and carries
 * out the chosen entry. `describe` combines a target with folders and blocked senders from the
 * store, the builders turn that into items, `showMenu` displays them, and `perform` routes the
 * chosen id to an action or an option callback. A message menu may have to load its message first;
 * a ref holds the awaited row, so a later request or an unmount cancels the opening. The store is
 * read through `getState` at the moment of use.
 */
import { useEffect, useRef } from 'react';
import { useStore } from 'react-redux';
import { askSenders, findBlockedSender } from '@/addresses/blocked/changeSender';
import { useUnblocking } from '@/addresses/blocked/useUnblocking';
import { messageApi } from '@/mail/lists/messageApi';
import type { FullMessage, MailAddress, MessageRow } from '@/mail/records';
import { useAppDispatch } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { useStableCallback } from '@/ui/hooks';
import { type ContextMenuItem, type MenuAnchor, useContextMenu } from '@/ui/menu';
import type { ReaderActions } from '../actions/readerActions';
import type { SelectionActions } from '../actions/useSelectionActions';
import type { ThreadSortOrder } from '../conversation/sortThreads';
import type { ActionTarget } from '../conversation/useActionTarget';
import { isSuspiciousMessage } from '../message/suspicion';
import {
  buildHeaderMenu,
  buildMessageMenu,
  type HeaderMenuChoice,
  type MenuSubject,
  type MessageMenuChoice,
  MOVE_PREFIX,
} from './menuItems';

interface MenuOptions {
  hasOtherMessages: boolean;
  sortOrder: ThreadSortOrder;
  onSort: () => void;
  actions: ReaderActions;
  selection: SelectionActions;
  onReply: (target: ActionTarget, mode: 'reply' | 'replyAll') => void;
  onForward: (target: ActionTarget) => void;
  onBlock: (sender: MailAddress) => void;
  onSummarize: () => void;
  onTranslate: (target: ActionTarget) => void;
  /** `isOwnMenu`: chosen in the menu of a single message. */
  onListen: (target: ActionTarget, isOwnMenu: boolean) => void;
}

/** Shows the menu of the header and those of the thread's messages. Each entry acts on the message of its menu. */
export function useReaderMenus(options: MenuOptions) {
  const { actions } = options;
  const dispatch = useAppDispatch();
  const { getState } = useStore<StoreState>();
  const contextMenu = useContextMenu();
  /** The row whose menu opens as soon as its message is loaded. */
  const awaited = useRef<MessageRow>(undefined);
  useEffect(
    () => () => {
      // An unmounted reader must not open a menu: a `showMessageMenu` still waiting for its
      // message then finds another value than its row and returns.
      awaited.current = undefined;
    },
    [],
  );

  const describe = ({ message, full }: ActionTarget): MenuSubject => {
    const { mailbox, blacklist } = getState();
    // A row may lack recipients, hence the empty defaults. One `to` and no `cc` doesn't count as
    // many recipients; two `to`, or one `to` and one `cc`, do.
    const { to = [], cc = [], from } = full ?? message;
    const folder = mailbox.data.find(({ id }) => id === message.mailbox);
    return {
      folder,
      isSuspicious: isSuspiciousMessage(from, folder),
      isSystemMessage: Boolean(message.templateType ?? full?.templateType),
      isStarred: message.flagged ?? false,
      isSenderBlocked: findBlockedSender(blacklist.data, from?.address) !== undefined,
      hasManyRecipients: to.length > 1 || cc.length > 0,
      encryptionType: message.encryptionType ?? full?.encryptionType,
    };
  };

  const unblock = useUnblocking();
  // Looks the sender up again when the entry is chosen, because the list may have changed since
  // the menu was built. Without a match nothing happens.
  const unblockWriter = ({ message }: ActionTarget) => {
    const sender = findBlockedSender(getState().blacklist.data, message.from?.address);
    if (sender) void unblock(sender);
  };

  const perform = (
    target: ActionTarget,
    choice: MessageMenuChoice | HeaderMenuChoice,
    isOwnMenu: boolean,
  ) => {
    switch (choice) {
      case 'trash':
        return actions.trash(target, isOwnMenu);
      case 'junk':
        return actions.junk(target);
      case 'markUnread':
      case 'star':
        // The choice doubles as the method's name on `actions`, so both must keep the same
        // spelling.
        return void actions[choice](target);
      case 'block':
        return target.message.from && options.onBlock(target.message.from);
      case 'unblock':
        return unblockWriter(target);
      case 'reply':
      case 'replyAll':
        return options.onReply(target, choice);
      case 'forward':
        return options.onForward(target);
      case 'summarize':
        return options.onSummarize();
      case 'translate':
        return options.onTranslate(target);
      case 'listen':
        return options.onListen(target, isOwnMenu);
      case 'sort':
        return options.onSort();
    }
  };

  /**
   * Another device may have blocked or unblocked the sender, and no event says so: the service is asked while the menu is
   * open already.
   */
  const showMenu = (
    anchor: MenuAnchor,
    buildItems: () => ContextMenuItem[],
    onSelect: (id: string) => void,
  ) => {
    const setItems = contextMenu.show({ anchor, items: buildItems(), onSelect });
    // Taken before the request, so that the comparison below sees whether the answer replaced the
    // list. An unchanged reference leaves the open menu alone.
    const known = getState().blacklist.data;
    void dispatch(askSenders()).then(() => {
      if (getState().blacklist.data !== known) setItems(buildItems());
    });
  };

  const showHeaderMenu = useStableCallback((target: ActionTarget | null, anchor?: MenuAnchor) => {
    if (!target || !anchor) return;
    // A function instead of finished items, since `showMenu` may call it a second time, and
    // folders and blocked senders must then be read anew.
    const buildItems = () =>
      buildHeaderMenu({
        ...describe(target),
        folders: getState().mailbox.data,
        hasOtherMessages: options.hasOtherMessages,
        sortOrder: options.sortOrder,
      });
    showMenu(anchor, buildItems, (id) => {
      // The rest of the id after the prefix is what `moveTo` receives. This test comes first
      // because `perform` has no case for such ids and would silently do nothing.
      if (id.startsWith(MOVE_PREFIX)) actions.moveTo(target, id.slice(MOVE_PREFIX.length));
      else if (id === 'junk' && options.selection.isSelecting) void options.selection.junk();
      else perform(target, id as HeaderMenuChoice, false);
    });
  });

  /** Menus need all recipients, which only the whole message has. If it can't be loaded, the row is used. */
  const readMessage = async ({ mailbox, id }: MessageRow) => {
    // `subscribe: false` keeps this single read from holding the message in the cache. A failed
    // request doesn't reject here; its `data` is undefined, and `showMessageMenu` goes on with the
    // row.
    const request = messageApi.endpoints.getMessage.initiate({ mailbox, id }, { subscribe: false });
    return (await dispatch(request)).data;
  };

  const showMessageMenu = useStableCallback(
    async (row: MessageRow, known: FullMessage | undefined, anchor?: MenuAnchor) => {
      if (!anchor) return;
      // Set even when `known` is given, so that an earlier row that is still loading gives up its
      // menu.
      awaited.current = row;
      const full = known ?? (await readMessage(row));
      // If the menu of row A is requested and then that of row B while A loads, the ref holds B
      // and the call for A ends here.
      if (awaited.current !== row) return;
      awaited.current = undefined;
      const target = { message: row, full, isOpenMessage: false };
      showMenu(
        anchor,
        () => buildMessageMenu(describe(target)),
        (id) => perform(target, id as MessageMenuChoice, true),
      );
    },
  );

  return { showHeaderMenu, showMessageMenu };
}

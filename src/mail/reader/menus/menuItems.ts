/*
 * Decides which actions a message offers and returns them as plain menu items; carrying them out
 * is left to whoever receives the chosen id. Both builders deal with a suspicious message first,
 * then put together entries from the same small set, some fixed and some worded after the
 * message's state. The fixed entries are shared between menus, so they are copied and not changed
 * when one needs a separating line.
 */
import { folderMenuFields } from '@/mail/folders/folderIcons';
import { getMailboxName, isMailboxType, resolveMailboxType } from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageRow } from '@/mail/records';
import { type IconName, iconMenuFields } from '@/ui/icons/registry';
import type { ContextMenuItem } from '@/ui/menu/types';
import type { ThreadSortOrder } from '../conversation/sortThreads';

/** The message that the menu is for. */
export interface MenuSubject {
  folder: MailboxRecord | undefined;
  /** The sender pretends to be the service. Such a message can only be moved to Junk. */
  isSuspicious: boolean;
  /** The service wrote the message and doesn't read answers. */
  isSystemMessage: boolean;
  isStarred: boolean;
  isSenderBlocked: boolean;
  hasManyRecipients: boolean;
  encryptionType: MessageRow['encryptionType'];
}

export interface HeaderMenuSubject extends MenuSubject {
  folders: readonly MailboxRecord[];
  hasOtherMessages: boolean;
  /**
   * The order in use now; the menu offers the opposite one.
   */
  sortOrder: ThreadSortOrder;
}

/**
 * Keeps folder ids apart from the fixed choices: a folder with the id "junk" becomes "move:junk".
 */
export const MOVE_PREFIX = 'move:';

export type MessageMenuChoice =
  | 'trash'
  | 'junk'
  | 'listen'
  | 'markUnread'
  | 'star'
  | 'block'
  | 'unblock'
  | 'translate'
  | 'reply'
  | 'replyAll'
  | 'forward';
/**
 * Neither "moveTo", which only opens the submenu, nor the "move:" ids of its folders belong to
 * this type.
 */
export type HeaderMenuChoice =
  Exclude<MessageMenuChoice, 'reply' | 'replyAll' | 'forward'> | 'summarize' | 'sort';

type ItemId = MessageMenuChoice | HeaderMenuChoice | 'moveTo';

const createItem = (id: ItemId, title: string, icon: IconName): ContextMenuItem => ({
  id,
  title,
  ...iconMenuFields(icon),
});

/**
 * The id is "trash" in both cases, so it alone doesn't tell whether the message is to be deleted
 * forever; the folder does. The same holds for "junk" and "star", which also stand for their
 * opposites.
 */
const trash = ({ folder }: MenuSubject) =>
  createItem('trash', isMailboxType(folder, 'trash') ? 'Delete forever' : 'Trash', 'trash');
const junk = ({ folder }: MenuSubject) =>
  createItem('junk', isMailboxType(folder, 'junk') ? 'Not Junk' : 'Junk', 'junk');
const markUnread = createItem('markUnread', 'Mark as unread', 'mark-unread');
const star = ({ isStarred }: MenuSubject) =>
  isStarred ? createItem('star', 'Remove star', 'remove-star') : createItem('star', 'Star', 'star');
const listen = createItem('listen', 'Read aloud', 'read-aloud');
const translate = createItem('translate', 'Translate', 'translate');
const summarize = createItem('summarize', 'Summarize', 'summarize');
const unblock = createItem('unblock', 'Unblock sender', 'unblock-sender');
const block = { ...createItem('block', 'Block sender', 'block-sender'), destructive: true };

/**
 * Returns a copy, as the item may be one of the shared constants above.
 */
const withSeparator = (item: ContextMenuItem, separatorAfter = true) => ({ ...item, separatorAfter });

/** The menu of a single message: the open one or another one of its thread. */
export function buildMessageMenu(subject: MenuSubject): ContextMenuItem[] {
  if (subject.isSuspicious) return [junk(subject)];
  const { isSystemMessage, isSenderBlocked, hasManyRecipients, encryptionType } = subject;
  const answers: ContextMenuItem[] = [];
  if (!isSystemMessage) {
    answers.push(
      hasManyRecipients
        ? createItem('replyAll', 'Reply All', 'reply-all')
        : createItem('reply', 'Reply', 'reply'),
    );
    if (encryptionType !== 'v2v') answers.push(createItem('forward', 'Forward', 'forward'));
  }
  const own = [trash(subject), junk(subject)];
  if (!isSystemMessage) own.push(listen);
  own.push(markUnread, star(subject));
  // A blocked sender can be unblocked even if the message is a system message, but blocking is not
  // offered for those.
  if (isSenderBlocked) own.push(unblock);
  else if (!isSystemMessage) own.push(block);
  if (!isSystemMessage) own.push(translate);
  // The last entry exists in every case, since trash, junk, mark as unread and star are always
  // added. It gets the line only if answers follow: translate for ordinary mail, while a system
  // message ends with star or unblock and no line.
  return [...own.slice(0, -1), withSeparator(own.at(-1)!, answers.length > 0), ...answers];
}

function buildMoveTargets({ folders, folder: own }: HeaderMenuSubject): ContextMenuItem[] {
  // Without a known own folder, none is left out on that account.
  return folders
    .filter(
      (folder) => folder.id !== own?.id && !isMailboxType(folder, 'drafts') && !isMailboxType(folder, 'sent'),
    )
    .map((folder) => ({
      id: `${MOVE_PREFIX}${folder.id}`,
      title: getMailboxName(folder),
      ...folderMenuFields(resolveMailboxType(folder)),
    }));
}

/** The menu in the header. In a thread with several messages it holds the actions on the whole thread. */
export function buildHeaderMenu(subject: HeaderMenuSubject): ContextMenuItem[] {
  if (subject.isSuspicious) return [junk(subject)];
  const targets = buildMoveTargets(subject);
  // The line before "Mark as unread" has to stay when there are no targets, so Junk carries it in
  // place of "Move to".
  const places =
    targets.length > 0
      ? [junk(subject), withSeparator({ ...createItem('moveTo', 'Move to', 'move-to'), children: targets })]
      : [withSeparator(junk(subject))];
  const items = [trash(subject), ...places, markUnread];
  // Tested before isSystemMessage, so a thread of system messages can be sorted too. Entries that
  // concern one message, such as translate or block, are left out here.
  if (subject.hasOtherMessages) {
    // Names the order that a tap leads to: while "oldest" is in use, the entry reads "Newest
    // first".
    const title = subject.sortOrder === 'oldest' ? 'Newest first' : 'Oldest first';
    return [...items, star(subject), createItem('sort', title, 'sort')];
  }
  if (subject.isSystemMessage) return [...items, star(subject)];
  return [
    ...items,
    withSeparator(star(subject)),
    summarize,
    translate,
    withSeparator(listen),
    subject.isSenderBlocked ? unblock : block,
  ];
}

import type { ReactElement } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import type { SharedValue } from 'react-native-reanimated';
import type { ContactSuggestion } from '@/mail/composer/types';
import type { MailboxRecord } from '@/mail/folders/types';
import type { MessageRow } from '@/mail/lists/types';
import type { GlyphName, IconName } from '@/ui/icons';
import type { ThemeColors } from '@/ui/theme';
import type { EmailAttachment, EmailListItem, EmailPerson } from './rows/emailListItem';
import type { RightSide } from './rows/swipe/swipeSides';

/** What the pieces of the mailbox screen hand to each other. */

/** Folder and message id in one text, as `getMessageKey` writes it: ids are unique only inside a folder. */
export type RowKey = string;

// Rows

/** What a row can be asked to do. Each function acts on the message that the row shows. */
export interface RowHandlers {
  onPress: () => void;
  onPressIn: () => void;
  onStar: () => void;
  onAvatar: () => void;
  onReadUnread: () => void;
  onMove: () => void;
  onTrash: () => void;
  onJunk: () => void;
  onRestore: () => void;
}

/** One thing that can be done to a row: a button under it, an action of the screen reader, an entry of its menu. */
export interface RowAction {
  name: 'read' | 'move' | 'star' | RightSide;
  label: string;
  glyph: GlyphName;
  menuIcon: IconName;
  color: keyof ThemeColors;
  perform: () => void;
}

export interface SwipeableRowProps {
  children: ReactElement;
  rowKey?: RowKey;
  onSwipeOpenChange?: (key: RowKey, isOpen: boolean) => void;
  onSwipeGestureActiveChange?: (key: RowKey, isActive: boolean) => void;
  onReadUnread: () => void;
  onStar: () => void;
  onMove: () => void;
  onTrash: () => void;
  onJunk?: () => void;
  onRestore?: () => void;
  isRead?: boolean;
  isStarred?: boolean;
  isTrashFolder?: boolean;
  isDraftsFolder?: boolean;
  /** The message may only be moved to Junk. */
  isSuspicious?: boolean;
  swipeEnabled?: boolean;
  /** Whether the list has any message selected. */
  selectionMode?: SharedValue<boolean>;
}

export interface MailRowItemProps {
  id: string;
  sender: EmailPerson;
  recipients?: EmailPerson[];
  ccRecipients?: EmailPerson[];
  bccRecipients?: EmailPerson[];
  aliases?: readonly { address?: string }[];
  userAddress?: string;
  subject: string;
  preview: string;
  /** Search text that is marked wherever it occurs. */
  highlightText?: string;
  time: string;
  displayTime?: string;
  recipientsSummary?: string;
  senderSummary?: string;
  isStarred?: boolean;
  isAnswered?: boolean;
  isForwarded?: boolean;
  isRead?: boolean;
  isSelected?: boolean;
  attachments?: EmailAttachment[];
  onPressIn?: () => void;
  onPress?: () => void;
  onStarPress?: () => void;
  onAvatarPress?: () => void;
  /** These three come from the swipeable row around it. */
  isSwipeOpen?: boolean;
  onRequestCloseSwipe?: () => void;
  /** For screen readers, which do not swipe. */
  swipeActions?: readonly RowAction[];
  isEncrypted?: boolean;
  encryptionType?: MessageRow['encryptionType'];
  threadSize?: number;
  threadId?: string;
  expiredAt?: string;
  isSentFolder?: boolean;
  isDraftsFolder?: boolean;
  /** The sender poses as the service. */
  isSuspicious?: boolean;
}

// The list's actions

/** What the actions on rows see of the screen. Every function answers for the moment at which it is called. */
export interface ListOnScreen {
  /** The live rows of the committed folder as last drawn. */
  getItems: () => readonly EmailListItem[];
  /** Nothing for a row of another folder. */
  getItem: (key: RowKey) => EmailListItem | undefined;
  /** In the order in which they were selected. */
  getSelection: () => readonly RowKey[];
  setSelection: (keys: readonly RowKey[]) => void;
  /** A pager or row gesture is under way or has just ended: what looks like a tap is its end. */
  isTapGuarded: () => boolean;
}

/** Each does nothing for a row that the list does not hold. */
export interface ListActions {
  star: (key: RowKey) => void;
  toggleRead: (key: RowKey) => void;
  markRead: (key: RowKey) => void;
  move: (key: RowKey) => void;
  trash: (key: RowKey) => void;
  junk: (key: RowKey) => void;
  restore: (key: RowKey) => void;
  toggleSelection: (key: RowKey) => void;
  pressAvatar: (key: RowKey) => void;
  selectAll: () => void;
  readSelection: () => void;
  starSelection: () => void;
  openMoveToFolder: () => void;
  trashSelection: () => void;
  moveSelection: (mailboxId: string) => void;
}

// Opening a message

export interface MessageOpening {
  press: (key: RowKey) => void;
  pressIn: (key: RowKey) => void;
  /** For the sheets of the screen. */
  sheets: Pick<
    MainBottomSheetsProps,
    | 'selectedPasswordHint'
    | 'passwordEmailId'
    | 'onPasswordClose'
    | 'onPasswordSubmit'
    | 'onExpiredMessageClose'
  >;
  /** The sheet that asks for the account password; the screen only gives it a place. */
  v2vSheet: ReactElement | null;
}

// Folders

export interface MailboxTab {
  id: string;
  title: string;
  total: number;
  unseen: number;
}

export interface MailboxTabBarTheme {
  backgroundColor: string;
  tabBarColor: string;
  activeTabColor: string;
  activeTextColor: string;
  inactiveTextColor: string;
  badgeColor: string;
  badgeTextColor: string;
}

export interface MailboxTabBarProps {
  tabs: MailboxTab[];
  activeIndex: number;
  activeMailboxId?: string;
  disabled?: boolean;
  /** The pager with the same link moves the bar: `getLinkedProgress` of `pager/linkedProgress` has its position. */
  linkId: string;
  onTabPress: (mailboxId: string, index: number) => void;
  theme: MailboxTabBarTheme;
  style?: StyleProp<ViewStyle>;
}

// Header, toolbar, search and sheets

export interface HeaderProps {
  paddingTop: number;
  isSelectionMode: boolean;
  selectedCount: number;
  /** How many rows "Select all" selects. */
  totalCount: number;
  onSelectAll: () => void;
  onCancelSelection: () => void;
  mailboxName: string;
  mailboxTotal: number;
  isTitlePending: boolean;
  onTitlePress: () => void;
  onProfilePress: () => void;
  isSearchMode: boolean;
  userName: string;
  renderTabBar: () => ReactElement | null;
}

export interface BottomToolbarProps {
  isSelectionMode: boolean;
  isSearchMode: boolean;
  searchText: string;
  isFiltered?: boolean;
  filteredLabel?: string;
  isTrashFolder?: boolean;
  isDraftsFolder?: boolean;
  hasUnreadEmails: boolean;
  hasStarredEmails: boolean;
  onFilterPress: () => void;
  onSearchPress: () => void;
  onComposePress: () => void;
  onSearchTextChange: (text: string) => void;
  onSearchSubmit: () => void;
  onSearchCancel: () => void;
  onUnreadPress: () => void;
  onStarPress: () => void;
  onMoveToPress: () => void;
  onTrashPress: () => void;
}

export type SearchTrigger = 'typing' | 'submit' | 'suggestion' | 'history' | 'folder_switch';

/** What `useMainSearch` answers. */
export interface MainSearch {
  searchText: string;
  isSearching: boolean;
  /** The text has no answer: the service could not be asked. */
  hasFailed: boolean;
  suggestions: ContactSuggestion[];
  displayMessages: MessageRow[];
  handleChangeText: (text: string) => void;
  handleSubmit: () => void;
  setSearchTextWithSearch: (text: string, trigger?: SearchTrigger) => void;
  markResultOpened: () => void;
  reset: () => void;
}

/** What `useSearchHistory` answers. */
export interface SearchHistory {
  searchHistory: string[];
  addToHistory: (text: string) => void;
  removeFromHistory: (text: string) => void;
}

export interface SearchContentProps {
  searchText: string;
  suggestions: ContactSuggestion[];
  searchHistory: string[];
  isSearching: boolean;
  hasFailed: boolean;
  messages: MessageRow[];
  draftMailboxIds: ReadonlySet<string>;
  onSelectSuggestion: (contact: ContactSuggestion, index: number) => void;
  onSelectHistory: (text: string, index: number) => void;
  onRemoveHistory: (text: string) => void;
  onSelectMessage: (messageId: string, mailboxId: string, index: number) => void;
  contentBottomInset?: number;
}

export interface MainBottomSheetsProps {
  mailboxes: MailboxRecord[];
  selectedMailbox: MailboxRecord | null;
  selectedPasswordHint?: string;
  passwordEmailId?: string;
  onPasswordClose: () => void;
  /** Rejects with the text to show under the field. */
  onPasswordSubmit: (password: string) => Promise<void>;
  onExpiredMessageClose: () => void;
  onSelectMoveToMailbox: (mailboxId: string) => void;
}

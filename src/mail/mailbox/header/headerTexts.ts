import { aliasDisplayName } from '@/addresses/aliases/aliasDisplayName';
import type { AliasRecord } from '@/addresses/types';
import {
  FOLDER_CONFIG,
  getMailboxFlags,
  getMailboxName,
  resolveMailboxType,
} from '@/mail/folders/folderModel';
import type { MailboxRecord } from '@/mail/folders/types';
import { normalizeMessageFilters } from '@/mail/lists/messageList';
import type { MessageFilter } from '@/mail/lists/types';
import type { EmailListItem } from '../rows/emailListItem';
import { createFilterOptions } from '../rows/listOptions';

/** A folder as its tab shows it. */
export interface MailboxTab {
  id: string;
  title: string;
  /** Unread messages. Zero in folders such as Drafts, where the number has no meaning. */
  unseen: number;
}

export const toTab = (folder: MailboxRecord): MailboxTab => ({
  id: folder.id,
  title: getMailboxName(folder),
  unseen: FOLDER_CONFIG[resolveMailboxType(folder)].showsUnreadBadge ? folder.unseen : 0,
});

/** The label of the toolbar's filter button: the applied filters in their fixed order, then the address. */
export function getFilteredLabel(filter: MessageFilter, alias: AliasRecord | null): string {
  const words: readonly string[] = normalizeMessageFilters(filter);
  const titles = createFilterOptions()
    .filter(({ label }) => words.includes(label))
    .map(({ title }) => title);
  return [...titles, ...(alias ? [aliasDisplayName(alias)] : [])].join(', ');
}

/** The number of unread messages beside the folder's title. Zero in folders where it has no meaning. */
export function getTitleCount(
  folder: MailboxRecord | undefined,
  committedId: string | undefined,
  alias: AliasRecord | null,
  items: readonly EmailListItem[],
): number {
  const { isSentFolder, isDraftsFolder } = getMailboxFlags(folder);
  if (!folder || isSentFolder || isDraftsFolder) return 0;
  // The folder's own counter includes the mail to all other addresses.
  if (alias && folder.id === committedId) return items.filter(({ isRead }) => !isRead).length;
  return folder.unseen || 0;
}

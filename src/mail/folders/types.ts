export type FolderType = 'inbox' | 'sent' | 'drafts' | 'trash' | 'junk' | 'custom';

/** A folder. Its type is always derived from its path or name. */
export interface MailboxRecord {
  /** A folder of the user with the name of a service folder, such as "Sent" or "Spam". */
  isOwn?: boolean;
  id: string;
  name: string;
  path: string;
  total: number;
  unseen: number;
}

export interface MailboxState {
  data: MailboxRecord[];
  isLoading: boolean;
  selected: MailboxRecord | null;
  isValidating: boolean;
}

export type FolderType = 'inbox' | 'sent' | 'drafts' | 'trash' | 'junk' | 'custom';

/** A folder. Its type is derived from path or name each time, never stored. */
export interface MailboxRecord {
  /** The user's own, though it is called like one of the service's: "Sent" or "Spam". */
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

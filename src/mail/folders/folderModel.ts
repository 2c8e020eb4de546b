import type { FolderType, MailboxRecord } from './types';

export interface FolderConfigEntry {
  type: FolderType;
  /** The lower-case names that mean this folder. */
  aliases: readonly string[];
  displayName: string;
  sfSymbol: string;
  sfSymbolFilled: string;
  darkTile: boolean;
  showsUnreadBadge: boolean;
}

export const FOLDER_CONFIG: Readonly<Record<FolderType, FolderConfigEntry>> = {
  inbox: {
    type: 'inbox',
    aliases: ['inbox'],
    displayName: 'Inbox',
    sfSymbol: 'tray',
    sfSymbolFilled: 'tray.fill',
    darkTile: false,
    showsUnreadBadge: true,
  },
  sent: {
    type: 'sent',
    aliases: ['sent', 'sent mail'],
    displayName: 'Sent',
    sfSymbol: 'paperplane',
    sfSymbolFilled: 'paperplane.fill',
    darkTile: false,
    showsUnreadBadge: false,
  },
  drafts: {
    type: 'drafts',
    aliases: ['drafts'],
    displayName: 'Drafts',
    sfSymbol: 'text.document',
    sfSymbolFilled: 'text.document.fill',
    darkTile: false,
    showsUnreadBadge: false,
  },
  trash: {
    type: 'trash',
    aliases: ['trash'],
    displayName: 'Trash',
    sfSymbol: 'trash',
    sfSymbolFilled: 'trash.fill',
    darkTile: true,
    showsUnreadBadge: true,
  },
  junk: {
    type: 'junk',
    aliases: ['junk', 'spam'],
    displayName: 'Junk',
    sfSymbol: 'xmark.bin',
    sfSymbolFilled: 'xmark.bin.fill',
    darkTile: true,
    showsUnreadBadge: true,
  },
  custom: {
    type: 'custom',
    aliases: [],
    displayName: 'Folder',
    sfSymbol: 'folder',
    sfSymbolFilled: 'folder.fill',
    darkTile: false,
    showsUnreadBadge: true,
  },
};

type Name = string | null | undefined;
type Mailbox = Pick<MailboxRecord, 'path' | 'name' | 'isOwn'> | null | undefined;

/** The form in which folder names and paths are compared. */
export function normalizeFolderName(name: Name): string {
  return (name ?? '').trim().toLowerCase();
}

const TYPE_BY_ALIAS: ReadonlyMap<string, FolderType> = new Map(
  Object.values(FOLDER_CONFIG).flatMap(({ type, aliases }) =>
    aliases.map((alias): [string, FolderType] => [normalizeFolderName(alias), type]),
  ),
);

/** Judges by the name alone, for names that the user types. `resolveMailboxType` tells what an existing folder is. */
export function resolveFolderType(name: Name): FolderType {
  return TYPE_BY_ALIAS.get(normalizeFolderName(name)) ?? 'custom';
}

export function getFolderConfig(name: Name): FolderConfigEntry {
  return FOLDER_CONFIG[resolveFolderType(name)];
}

export function getFolderDisplayName<T extends Name>(name: T): T | string {
  const { type, displayName } = getFolderConfig(name);
  return type === 'custom' ? name : displayName;
}

export function getFolderSfSymbol(name: Name, filled = false): string {
  const config = getFolderConfig(name);
  return filled ? config.sfSymbolFilled : config.sfSymbol;
}

/** A folder's role: its path decides, its name only where there is no path. */
export function resolveMailboxType(mailbox: Mailbox): FolderType {
  if (mailbox?.isOwn) return 'custom';
  return resolveFolderType(normalizeFolderName(mailbox?.path) || mailbox?.name);
}

/** The folder's name on screen. */
export function getMailboxName({ isOwn, path, name }: NonNullable<Mailbox>): string {
  return isOwn ? name : getFolderDisplayName(path || name);
}

export function isMailboxType(mailbox: Mailbox, type: FolderType): boolean {
  return resolveMailboxType(mailbox) === type;
}

export function findMailboxByType<T extends NonNullable<Mailbox>>(
  mailboxes: readonly T[] | null | undefined,
  type: FolderType,
): T | undefined {
  return mailboxes?.find((mailbox) => isMailboxType(mailbox, type));
}

export interface MailboxFlags {
  type: FolderType;
  isInboxFolder: boolean;
  isSentFolder: boolean;
  isDraftsFolder: boolean;
  isTrashFolder: boolean;
  isJunkFolder: boolean;
  isCustomFolder: boolean;
  isSystemFolder: boolean;
}

export function getMailboxFlags(mailbox: Mailbox): MailboxFlags {
  const type = resolveMailboxType(mailbox);
  return {
    type,
    isInboxFolder: type === 'inbox',
    isSentFolder: type === 'sent',
    isDraftsFolder: type === 'drafts',
    isTrashFolder: type === 'trash',
    isJunkFolder: type === 'junk',
    isCustomFolder: type === 'custom',
    isSystemFolder: type !== 'custom',
  };
}

/**
 * The service's own names for its folders. No user's folder can have one of these, but it can be called "Sent" or
 * "Spam".
 */
const SERVICE_NAMES: ReadonlySet<string> = new Set(['inbox', 'sent mail', 'drafts', 'junk', 'trash']);

/** True if this is the folder to which the service itself gives that name. */
export const isFolderOfService = (mailbox: Mailbox, serviceName: string): boolean =>
  SERVICE_NAMES.has(normalizeFolderName(serviceName)) &&
  isMailboxType(mailbox, resolveFolderType(serviceName));

/** Several folders can look like a service folder by name; this returns the real one. */
function findServiceFolder(mailboxes: readonly MailboxRecord[], type: FolderType): MailboxRecord | undefined {
  const alike = mailboxes.filter((mailbox) => isMailboxType(mailbox, type));
  return alike.find(({ path, name }) => SERVICE_NAMES.has(normalizeFolderName(path || name))) ?? alike[0];
}

/** Gives the service's folders their names on screen. A record that has its name already stays the same object. */
export function formatMailboxes(mailboxes: readonly MailboxRecord[]): MailboxRecord[] {
  return mailboxes.map((mailbox) => {
    const type = resolveMailboxType(mailbox);
    if (type !== 'custom' && findServiceFolder(mailboxes, type) !== mailbox)
      return { ...mailbox, isOwn: true };
    const name = getFolderDisplayName(mailbox.name);
    const path = getFolderDisplayName(mailbox.path);
    return name === mailbox.name && path === mailbox.path ? mailbox : { ...mailbox, name, path };
  });
}

import type { Person } from '@/mail/records';

/** What is shown below the search field: recent searches, contacts with the first results, or results alone. */
type SearchPresentation = 'recent' | 'contacts-and-messages' | 'messages';

/** From this length on the user probably looks for a message and not for a person. */
const MESSAGE_TEXT_LENGTH = 4;
const MAX_CONTACTS = 5;

export function getSearchPresentation(text: string): SearchPresentation {
  const { length } = text.trim();
  if (length === 0) return 'recent';
  return length < MESSAGE_TEXT_LENGTH ? 'contacts-and-messages' : 'messages';
}

export function findContacts(suggestions: readonly Person[], text: string): Person[] {
  if (getSearchPresentation(text) !== 'contacts-and-messages') return [];
  const part = text.trim().toLowerCase();
  return suggestions
    .filter((contact) => [contact.name, contact.address].some((known) => known?.toLowerCase().includes(part)))
    .slice(0, MAX_CONTACTS);
}

/** The text that stands for a contact, and that a tap on it searches for. */
export function getContactLabel({ name, address }: Person): string {
  return name?.trim() || address;
}

/** `hasMore`: the service has found more than it has sent. */
export function getResultText(count: number, hasMore: boolean): string {
  if (hasMore) return `More than ${count} results`;
  if (count === 0) return 'Nothing found';
  return count === 1 ? '1 result' : `${count} results`;
}

import { removeDomenFromAddress } from '@/addresses/aliases/corporateAddress';
import type { EmailPerson } from '../../mailbox/rows/emailListItem';

export const getPersonName = ({ name, email }: EmailPerson): string => name || email;

/** A recipient's name in the details, where the whole address follows. */
export const getRecipientName = ({ name, email }: EmailPerson): string =>
  name && name !== email ? name : removeDomenFromAddress(email);

/** One line, or several that break between people only. */
export const joinUnbroken = (people: readonly EmailPerson[]): string =>
  people.map((person) => getPersonName(person).replace(/\s+/g, '\u00A0')).join(', ');

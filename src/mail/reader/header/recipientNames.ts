import { removeDomenFromAddress } from '@/addresses/aliases/corporateAddress';
import type { Person } from '@/mail/records';

export const getPersonName = ({ name, address }: Person): string => name || address;

/** A recipient's name in the details, where the whole address follows. */
export const getRecipientName = ({ name, address }: Person): string =>
  name && name !== address ? name : removeDomenFromAddress(address);

/** One line, or several that break between people only. */
export const joinUnbroken = (people: readonly Person[]): string =>
  people.map((person) => getPersonName(person).replace(/\s+/g, '\u00A0')).join(', ');

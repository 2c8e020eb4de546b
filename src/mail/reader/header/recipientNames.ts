import { removeDomenFromAddress } from '@/addresses/aliases/corporateAddress';
import type { Person } from '@/mail/records';

export const getPersonName = ({ name, address }: Person): string => name || address;

/** A recipient's name in the details, where the address follows it. */
export const getRecipientName = ({ name, address }: Person): string =>
  name && name !== address ? name : removeDomenFromAddress(address);

/** Joins names so that lines break only between people, never within a name. */
export const joinUnbroken = (people: readonly Person[]): string =>
  people.map((person) => getPersonName(person).replace(/\s+/g, '\u00A0')).join(', ');

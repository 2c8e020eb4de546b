import type { Person } from '@/mail/records';

const MAILTO = /^mailto:/i;

export const isMailtoUrl = (url: string): boolean => MAILTO.test(url);

/** The recipients of a "mailto:" link. Throws where an address is encoded wrongly. */
export function readMailtoRecipients(url: string): Person[] {
  const [addresses = ''] = url.replace(MAILTO, '').split('?', 1);
  return addresses
    .split(',')
    .map((address) => decodeURIComponent(address.trim()))
    .filter(Boolean)
    .map((address) => ({ address, name: address }));
}

const ALPHABET = 'abcdefghijklmnopqrstuvwxyz0123456789';
const LENGTH = 16;
const LONGEST_PREFIX = 6;

const draw = (count: number): string =>
  Array.from({ length: count }, () => ALPHABET[Math.floor(Math.random() * ALPHABET.length)]).join('');

/** Random at every call. It begins with the label, so that the user recognises the address in a list. */
export function generateHideMyEmail(label = ''): string {
  const isPlain = /^[\w\s-]*$/.test(label);
  const prefix = label
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')
    .slice(0, LONGEST_PREFIX);
  return isPlain && prefix ? `${prefix}-${draw(LENGTH - 1 - prefix.length)}` : draw(LENGTH);
}

import { encryptText, messagePasswordKey, newMessageSecret, seal } from '../keys';
import { ownsAddress } from '../world/users';
import { nextId, type World } from '../world/world';
import type { EncryptedContent, Letter, Person } from './types';

function keyOf(world: World, address: string): string | null {
  for (const user of world.users.values()) {
    const own = ownsAddress(user, address);
    if (own?.publicKey) return own.publicKey;
  }
  return null;
}

/** Encrypts a plain letter as user-to-user mail, as the sender's client does. */
export function sealLetter(world: World, letter: Letter): Letter {
  const secret = newMessageSecret();
  const sealFor = (person: Person): Person => {
    const key = keyOf(world, person.address);
    return key ? { ...person, secret: seal(secret, key) } : person;
  };
  return {
    ...letter,
    from: sealFor(letter.from),
    to: letter.to.map(sealFor),
    cc: letter.cc.map(sealFor),
    bcc: letter.bcc.map(sealFor),
    text: encryptText(letter.html.join(''), secret),
    html: [],
    encryptionType: 'v2v',
  };
}

interface PasswordWish {
  password: string;
  hint: string;
  expiredAt: string;
  /** The sender in the encrypted record, if it differs from the letter's. */
  innerFrom?: Person;
}

/** Stores an encrypted text outside of its letters. They hold its key. */
export function keepEncryptedContent(
  world: World,
  text: string,
  { hint, expiredAt }: Omit<EncryptedContent, 'key'>,
): EncryptedContent {
  const key = nextId(world, 'content');
  world.encryptedContents.set(key, { text, expiredAt: Date.parse(expiredAt) });
  return { key, hint, expiredAt };
}

/** Encrypts a plain letter as password mail. */
export function lockLetter(world: World, letter: Letter, wish: PasswordWish): Letter {
  const { password, hint, expiredAt } = wish;
  const { to, cc, html, date, subject } = letter;
  const from = wish.innerFrom ?? letter.from;
  const content = { from, to, cc, expiredAt, hint, html, date, subject, attachments: [] };
  const text = encryptText(JSON.stringify(content), messagePasswordKey(password));
  return {
    ...letter,
    text: '',
    html: [],
    encryptionType: 'password',
    encryptedContent: keepEncryptedContent(world, text, { hint, expiredAt }),
  };
}

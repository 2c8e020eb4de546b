import { EMPTY_FIELD, USERNAME_LENGTH } from '../schemas/commonRules';

const RULES: readonly [message: string, isBroken: (username: string) => boolean][] = [
  [EMPTY_FIELD, (username) => username === ''],
  ['Sorry, only letters (a-z), numbers (0-9), and periods (.)', (username) => /[^a-z0-9.]/.test(username)],
  ['Sorry, your username cannot contain consecutive periods', (username) => username.includes('..')],
  [
    'Sorry, your username cannot contain periods as a first and last symbol',
    (username) => /^\.|\.$/.test(username),
  ],
  [
    USERNAME_LENGTH,
    (username) => {
      const { length } = username.replaceAll('.', '');
      return length < 5 || length > 30;
    },
  ],
];

/** The error for a new address's name, which is given in lower case; undefined for a valid one. */
export function validateUsername(username: string): string | undefined {
  return RULES.find(([, isBroken]) => isBroken(username))?.[0];
}

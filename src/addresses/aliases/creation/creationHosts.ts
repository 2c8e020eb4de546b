import type { AuthState } from '@/accounts/types';

type KeyMaterial = Pick<AuthState, 'xpub' | 'phrases' | 'password'>;

export interface XpubUnlock {
  /** Names the place in the record of a seed phrase that did not open. */
  context: string;
  failureText: string;
  /** Also the password of an account whose extended public key was on the device already. */
  keepsEveryPassword: boolean;
}

/** What sets the places apart in which addresses are created. */
export interface CreationHost {
  /** Opens the seed phrase while it creates; the other places have the extended public key before their form opens. */
  opensPhrase: boolean;
  /** What is said instead of a creation that cannot succeed. */
  explainMissingKey: (held: KeyMaterial) => string | null;
  /** Asks whether a member's address is free; other places ask before they come here, or need not. */
  checksAvailability: boolean;
  isFelt: boolean;
  isCounted: boolean;
  successText?: string;
  /** A refusal that the user can mend stands under its field, or is told by a toast in these words. */
  refusalText?: string;
  hasOwnCaptchaText: boolean;
}

const sheet: CreationHost = {
  opensPhrase: false,
  explainMissingKey: ({ xpub }) => (xpub ? null : 'Unable to create alias. Try again.'),
  checksAvailability: true,
  isFelt: true,
  isCounted: false,
  hasOwnCaptchaText: true,
};

export const CREATION_HOSTS = {
  mailboxSheet: sheet,
  aliasesScreen: sheet,
  createAliasScreen: {
    opensPhrase: true,
    explainMissingKey: () => null,
    checksAvailability: false,
    isFelt: false,
    isCounted: true,
    successText: 'New alias has been created',
    refusalText: 'Failed to create alias',
    hasOwnCaptchaText: false,
  },
  hideMyEmailSheet: {
    opensPhrase: true,
    explainMissingKey: ({ xpub, phrases, password }) => {
      if (xpub) return null;
      if (!password) return 'Password required. Please close and try again.';
      return phrases ? null : 'Missing required data';
    },
    checksAvailability: false,
    isFelt: false,
    isCounted: true,
    hasOwnCaptchaText: false,
  },
} satisfies Record<string, CreationHost>;

export type CreationHostName = keyof typeof CREATION_HOSTS;

export const XPUB_UNLOCKS = {
  mailboxSheet: {
    context: 'Main/Aliases: create alias',
    failureText: 'Failed to create xpub. Please try again.',
    keepsEveryPassword: false,
  },
  aliasesScreen: {
    context: 'Settings/Aliases: create alias',
    failureText: 'Failed to prepare alias creation. Please try again.',
    keepsEveryPassword: true,
  },
} satisfies Record<string, XpubUnlock>;

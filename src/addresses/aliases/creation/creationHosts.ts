import type { AuthState } from '@/accounts/types';

type KeyMaterial = Pick<AuthState, 'xpub' | 'phrases' | 'password'>;

export interface XpubUnlock {
  /** Names the screen in the log if a seed phrase can't be decrypted. */
  context: string;
  failureText: string;
  /** Keeps the password in the store even if the device had the extended public key already. */
  keepsEveryPassword: boolean;
}

/** How the screens and sheets that create addresses differ. */
export interface CreationHost {
  /**
   * Decrypts the seed phrase when the form is sent. The others have the extended public key before their form opens.
   */
  opensPhrase: boolean;
  /** The error for a device that can't make the key; null if it can. */
  explainMissingKey: (held: KeyMaterial) => string | null;
  /** Asks the service whether a member's address is free before creating it. */
  checksAvailability: boolean;
  hasHaptics: boolean;
  logsAnalytics: boolean;
  successText?: string;
  /**
   * If set, every refusal is shown as a toast, with this text where the service gives none. If not, it is shown under
   * its field.
   */
  refusalText?: string;
  hasOwnCaptchaText: boolean;
}

const sheet: CreationHost = {
  opensPhrase: false,
  explainMissingKey: ({ xpub }) => (xpub ? null : 'Unable to create alias. Try again.'),
  checksAvailability: true,
  hasHaptics: true,
  logsAnalytics: false,
  hasOwnCaptchaText: true,
};

export const CREATION_HOSTS = {
  mailboxSheet: sheet,
  aliasesScreen: sheet,
  createAliasScreen: {
    opensPhrase: true,
    explainMissingKey: () => null,
    checksAvailability: false,
    hasHaptics: false,
    logsAnalytics: true,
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
    hasHaptics: false,
    logsAnalytics: true,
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

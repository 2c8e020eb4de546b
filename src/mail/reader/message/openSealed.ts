import { DECRYPTION_ERROR_PREFIX, decryptECIES } from '@/accounts/keys';
import type { AuthState } from '@/accounts/types';
import { canUnlockV2VKeys, decryptV2VMessageForUser } from '@/accounts/v2v';
import type { AliasRecord } from '@/addresses/types';
import { prepareMobileMessageHtml } from '@/mail/quotes/quotedMessage';
import type { FullMessage } from '@/mail/records';
import { readWithPassword } from '@/mail/sealed/senderPassword';
import type { AppThunk } from '@/store/state';
import { messageApi } from '../../lists/messageApi';

export type Opening = { content: string } | { failure: OpeningFailure };

export interface OpeningFailure {
  text: string;
  /** Nothing can be done about it here: the reader closes by itself. */
  isFinal: boolean;
}

const fail = (text: string, isFinal = true): Opening => ({ failure: { text, isFinal } });

const WRONG_PASSWORD = 'Error decrypting message. Incorrect password.';
const LOST_KEYS =
  'This message was encrypted with keys your account no longer has, so it can’t be opened. This happens to Vorlix Encrypted emails received before the account was recovered with a recovery email.';

interface AccountKeys extends Pick<AuthState, 'phrases' | 'data'> {
  password: string;
  aliases: readonly AliasRecord[];
}

/** An account whose seed phrase is not on this device has its key in the place of the password. */
function openWithKeyAlone(content: string, key: string): string {
  const text = decryptECIES(content, key);
  return text.startsWith(DECRYPTION_ERROR_PREFIX) ? '' : text;
}

/** Opens mail between users. Takes the phone a while, and everything else waits. */
export function openV2VMessage(message: FullMessage, keys: AccountKeys): Opening {
  const { password, phrases, data: user, aliases } = keys;
  const content = message.text || prepareMobileMessageHtml(message.html);
  if (!phrases) {
    const text = content && openWithKeyAlone(content, password);
    return text ? { content: text } : fail(WRONG_PASSWORD);
  }
  const { secret } = message;
  const text =
    content && decryptV2VMessageForUser({ aliases, content, message, password, phrases, secret, user });
  if (text) return { content: text };
  return canUnlockV2VKeys(password, phrases) ? fail(LOST_KEYS, false) : fail(WRONG_PASSWORD);
}

/** Fetches and opens what the sender of a message sealed with a password. */
export const openPasswordMessage =
  (contentKey: string, password: string): AppThunk<Promise<Opening>> =>
  async (dispatch) => {
    const { getPasswordEncryptedContent } = messageApi.endpoints;
    const { data } = await dispatch(getPasswordEncryptedContent.initiate(contentKey, { track: false }));
    if (!data?.content) return fail('Error getting encrypted content.');
    try {
      const content = readWithPassword(data.content, password);
      return content ? { content } : fail('Failed to decrypt message content.');
    } catch {
      return fail(WRONG_PASSWORD);
    }
  };

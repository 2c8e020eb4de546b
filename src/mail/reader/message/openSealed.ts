import { DECRYPTION_ERROR_PREFIX, decryptECIES } from '@/accounts/keys';
import { canUnlockV2VKeys } from '@/accounts/v2v';
import { OUTAGE_TEXT } from '@/api/outage';
import { prepareMobileMessageHtml } from '@/mail/quotes/quotedMessage';
import type { FullMessage } from '@/mail/records';
import { openWithOwnKeys } from '@/mail/sealed/ownKeys';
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

/** An account whose seed phrase is not on this device has its key in the place of the password. */
function openWithKeyAlone(content: string, key: string): string {
  const text = decryptECIES(content, key);
  return text.startsWith(DECRYPTION_ERROR_PREFIX) ? '' : text;
}

/** Opens mail between users. Takes the phone a while, and everything else waits. */
export const openV2VMessage =
  (message: FullMessage, password: string): AppThunk<Promise<Opening>> =>
  async (dispatch, getState) => {
    const { phrases } = getState().user;
    const content = message.text || prepareMobileMessageHtml(message.html);
    if (!phrases) {
      const text = content && openWithKeyAlone(content, password);
      return text ? { content: text } : fail(WRONG_PASSWORD);
    }
    const text =
      content && (await dispatch(openWithOwnKeys({ content, message, secret: message.secret }, password)));
    if (text) return { content: text };
    if (!canUnlockV2VKeys(password, phrases)) return fail(WRONG_PASSWORD);
    return fail(text === null ? OUTAGE_TEXT : LOST_KEYS, false);
  };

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

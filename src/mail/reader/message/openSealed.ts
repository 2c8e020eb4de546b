import { DECRYPTION_ERROR_PREFIX, decryptECIES } from '@/accounts/keys';
import { canUnlockV2VKeys } from '@/accounts/v2v';
import { OUTAGE_TEXT } from '@/api/outage';
import { prepareMobileMessageHtml } from '@/mail/bodies/messageBody';
import { messageApi } from '@/mail/lists/messageApi';
import type { FullMessage } from '@/mail/records';
import { openWithOwnKeys } from '@/mail/sealed/ownKeys';
import { readWithPassword } from '@/mail/sealed/senderPassword';
import type { AppThunk } from '@/store/state';

export type Opening = { content: string } | { failure: OpeningFailure };

export interface OpeningFailure {
  text: string;
  /** The user can't do anything about it here, so the reader closes by itself. */
  isFinal: boolean;
}

const fail = (text: string, isFinal = true): Opening => ({ failure: { text, isFinal } });

const WRONG_PASSWORD = 'Error decrypting message. Incorrect password.';
const LOST_KEYS =
  'This message was encrypted with keys your account no longer has, so it can’t be opened. This happens to Vorlix Encrypted emails received before the account was recovered with a recovery email.';

const DELETED_ADDRESS =
  'This message was encrypted for an address that you have deleted, so it can’t be opened on this device.';

/** When the seed phrase isn't on this device, `key` is the account's private key instead of the password. */
function openWithKeyAlone(content: string, key: string): string {
  const text = decryptECIES(content, key);
  return text.startsWith(DECRYPTION_ERROR_PREFIX) ? '' : text;
}

/** Decrypts user-to-user mail. This blocks the application for a noticeable time on a phone. */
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
    if (text === null) return fail(OUTAGE_TEXT, false);
    const isOwn = getState().alias.data.some(({ id }) => id === message.address);
    return fail(message.address && !isOwn ? DELETED_ADDRESS : LOST_KEYS, false);
  };

/** Fetches and decrypts the content of a message that the sender protected with a password. */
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

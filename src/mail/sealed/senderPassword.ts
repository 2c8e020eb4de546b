import { decryptAES256P } from '@/accounts/keys';
import { isOutage, OUTAGE_TEXT } from '@/api/outage';
import type { ApiError } from '@/api/types';
import { messageApi } from '@/mail/lists/messageApi';
import type { AppThunk } from '@/store/state';

const TEXTS = {
  required: 'Password is required',
  wrong: 'The password is incorrect. Please try again.',
  noContent: 'Error getting encrypted content',
} as const;

/** The service no longer has the content, most likely because the message was deleted on another device. */
export class ContentGoneError extends Error {}

function isJson(text: string): boolean {
  try {
    JSON.parse(text);
    return true;
  } catch {
    return false;
  }
}

/**
 * Returns an empty text or throws when the password is wrong. Roughly one wrong password in some hundred decrypts to
 * bytes that are no text: these count as wrong, too.
 */
export function readWithPassword(content: string, password: string): string {
  const text = decryptAES256P(content, password);
  return text.includes('\ufffd') && !isJson(text) ? '' : text;
}

function opensWith(content: string, password: string): boolean {
  try {
    return readWithPassword(content, password) !== '';
  } catch {
    return false;
  }
}

/** Checks the password that the sender chose by decrypting the message's content. Rejects with the text to show. */
export function proveSenderPassword(
  contentKey: string | undefined,
  password: string,
): AppThunk<Promise<void>> {
  return async (dispatch) => {
    if (password.trim() === '') throw new Error(TEXTS.required);
    const { getPasswordEncryptedContent } = messageApi.endpoints;
    const { data, error } = contentKey
      ? await dispatch(getPasswordEncryptedContent.initiate(contentKey, { track: false }))
      : {};
    // The service didn't answer, so the password may be right.
    if (error && isOutage(error as ApiError)) throw new Error(OUTAGE_TEXT);
    if ((error as ApiError | undefined)?.status === 404) throw new ContentGoneError(TEXTS.noContent);
    if (!data?.content) throw new Error(TEXTS.noContent);
    if (!opensWith(data.content, password)) throw new Error(TEXTS.wrong);
  };
}

import type { MessageRow } from '@/mail/records';
import { detectOtp } from '@/smartcards/codes/detectOtp';

/** Older codes have run out, whatever their mail says. */
const COPY_CODE_WINDOW_MS = 24 * 60 * 60 * 1000;

export interface CodeSource {
  subject: string;
  preview: string;
  time: string;
  encryptionType?: MessageRow['encryptionType'];
  isSentFolder?: boolean;
  isDraftsFolder?: boolean;
  /** The sender poses as the service. */
  isSuspicious?: boolean;
}

/** The code that a row offers for copying. Nobody is led to type in one that an impostor sent. */
export function findFreshCode(row: CodeSource, now: number): string | undefined {
  const { time, encryptionType, isSentFolder, isDraftsFolder, isSuspicious } = row;
  if (encryptionType || isSentFolder || isDraftsFolder || isSuspicious) return undefined;
  if (!(now - Date.parse(time) <= COPY_CODE_WINDOW_MS)) return undefined;
  const { subject, preview } = row;
  const found = detectOtp({ subject, text: preview, date: time });
  if (!found || (found.expiresAt !== undefined && found.expiresAt < now)) return undefined;
  return found.code;
}

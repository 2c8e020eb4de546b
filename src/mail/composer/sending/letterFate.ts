import { SensitiveActionError } from '@/api/identity';
import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';
import type { LetterRequests } from '@/mail/outbox/requests/letterRequests';
import {
  type CopySearch,
  findStoredCopy,
  noteStored,
  type UnansweredLetter,
  UncertainCopyError,
} from '@/mail/outbox/requests/storedCopies';
import type { SendReply } from '@/mail/outbox/requests/wireTypes';
import {
  SendAbortedError,
  type SubmissionHandle,
  type SubmissionOutcome,
} from '@/mail/outbox/sending/submission';
import type { SavedDraftRef } from '@/mail/records';
import type { Clock } from '@/platform/clock';

export type QueuedReply = SendReply & { submissionId: string };

/** What has become of a letter whose request has ended. */
export type LetterFate =
  /** It waits for its delivery and can still be taken back. */
  | { status: 'queued'; reply: QueuedReply }
  /** The service has it, and nothing takes it back. */
  | { status: 'sent'; copy: SavedDraftRef }
  | { status: 'refused'; error: unknown }
  /** The answer was lost, and Sent Mail doesn't tell either. */
  | { status: 'unclear'; error: unknown };

/** The service may still be storing what arrived at the last moment, and the network may be back soon. */
const LOOKS_AFTER_MS = [0, 2000, 4000];
/** As many looks without a find are believed. */
const LOOKS_TO_BELIEVE = 2;

const pause = (clock: Clock, milliseconds: number) =>
  new Promise<void>((resolve) => {
    clock.after(milliseconds, resolve);
  });

export interface FateOptions {
  search: CopySearch;
  /** The folder of sent mail. */
  sentFolder?: string;
  letter: UnansweredLetter;
  clock: Clock;
}

/** Nobody is told that a letter failed, and writes it again, while it lies in Sent Mail. */
async function lookInSentMail(options: FateOptions, error: unknown): Promise<LetterFate> {
  const { search, sentFolder, letter, clock } = options;
  if (!sentFolder) return { status: 'unclear', error };
  let looks = 0;
  for (const delay of LOOKS_AFTER_MS) {
    await pause(clock, delay);
    try {
      const copy = await findStoredCopy(search, sentFolder, letter);
      if (copy) return { status: 'sent', copy };
      looks += 1;
    } catch (failure) {
      if (failure instanceof UncertainCopyError) return { status: 'unclear', error };
      continue;
    }
    if (looks === LOOKS_TO_BELIEVE) break;
  }
  return { status: looks > 0 ? 'refused' : 'unclear', error };
}

/** The gate has not let the letter through. One that is unavailable may have been so only after the service had it. */
export const wasHeldBack = (error: unknown): boolean =>
  error instanceof SensitiveActionError && error.reason !== 'unavailable';

/** The service has judged the letter, or never got to see it. */
const isRefusal = (error: unknown): boolean =>
  error instanceof SensitiveActionError
    ? wasHeldBack(error)
    : error instanceof SendAbortedError || !isOutage((error ?? {}) as Partial<ApiError>);

export async function judgeOutcome(outcome: SubmissionOutcome, options: FateOptions): Promise<LetterFate> {
  if (!outcome.ok) {
    const { error } = outcome;
    return isRefusal(error) ? { status: 'refused', error } : lookInSentMail(options, error);
  }
  const { response } = outcome;
  if (!response.success) return { status: 'refused', error: new Error('The service took no message') };
  const { submissionId } = response;
  if (!submissionId) return lookInSentMail(options, new Error('Message was not queued'));
  noteStored(options.search.requests, response);
  return { status: 'queued', reply: { ...response, submissionId } };
}

export type CancelSendResult =
  /** Kept from leaving. */
  | { status: 'aborted' }
  | { status: 'not-submitted'; error: unknown }
  | { status: 'sent' }
  /** `draft` is what the message became. */
  | { status: 'canceled'; draft?: SavedDraftRef }
  | { status: 'unclear'; error: unknown };

interface CancelOptions {
  handle: SubmissionHandle;
  fate: Promise<LetterFate>;
  requests: Pick<LetterRequests, 'cancel' | 'readMessage'>;
  clock: Clock;
}

export async function cancelSubmission(options: CancelOptions): Promise<CancelSendResult> {
  options.handle.abort();
  const fate = await options.fate;
  switch (fate.status) {
    case 'queued':
      return cancelQueued(fate.reply, options);
    case 'sent':
      return { status: 'sent' };
    case 'refused':
      return fate.error instanceof SendAbortedError
        ? { status: 'aborted' }
        : { status: 'not-submitted', error: fate.error };
    case 'unclear':
      return fate;
  }
}

/** The letter waits at the service for about a minute, and the network may be back before. */
const CANCELS_AFTER_MS = [0, 2000, 4000, 8000];

/** Whoever doesn't hear the answer to the first call asks again; what counts in the end is the copy in Sent Mail. */
async function cancelQueued(
  reply: QueuedReply,
  { requests, clock }: CancelOptions,
): Promise<CancelSendResult> {
  let lostAnswer: unknown;
  for (const delay of CANCELS_AFTER_MS) {
    await pause(clock, delay);
    try {
      const { success, uid, mailbox } = await requests.cancel(reply.submissionId);
      if (success) {
        const draft = uid !== undefined && mailbox ? { id: String(uid), mailbox } : undefined;
        return { status: 'canceled', ...(draft && { draft }) };
      }
      break;
    } catch (error) {
      if (!isOutage(error as ApiError)) break;
      lostAnswer = error;
    }
  }
  if (!lostAnswer) return { status: 'sent' };
  try {
    const copy = await requests.readMessage({ id: String(reply.id), mailbox: reply.mailbox });
    return { status: copy ? 'sent' : 'canceled' };
  } catch {
    return { status: 'unclear', error: lostAnswer };
  }
}

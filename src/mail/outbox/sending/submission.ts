import type { IdentityHeaders } from '@/api/types';
import type { SendReply } from '../requests/wireTypes';

export type SubmissionOutcome = { ok: true; response: SendReply } | { ok: false; error: unknown };

/** A running request. */
export interface RunningRequest {
  unwrap: () => Promise<SendReply>;
}

interface StoppableRequest extends RunningRequest {
  abort: () => void;
}

export interface SubmissionHandle {
  /** Never rejects. */
  outcome: () => Promise<SubmissionOutcome>;
  isPending: () => boolean;
  /**
   * Stops the letter if it hasn't left yet. A running request isn't aborted: the service may have received it, and only
   * the answer can tell.
   */
  abort: () => void;
}

/** The letter was stopped before it could reach the service. */
export class SendAbortedError extends Error {
  override name = 'SendAbortedError';
}

export function startSubmission(makeRequest: () => StoppableRequest): SubmissionHandle {
  const request = makeRequest();
  let isPending = true;
  const outcome = request
    .unwrap()
    .then(
      (response): SubmissionOutcome => ({ ok: true, response }),
      (error: unknown): SubmissionOutcome => ({ ok: false, error }),
    )
    .finally(() => {
      isPending = false;
    });
  return {
    outcome: () => outcome,
    isPending: () => isPending,
    abort: () => {
      if (isPending) request.abort();
    },
  };
}

type RunThroughGate = <Result>(
  attempt: (identityHeaders: IdentityHeaders) => Promise<Result>,
) => Promise<Result>;

/** The identity gate may ask for several attempts, with a captcha between them. Each waits for `beforeLeaving`. */
export function startSend(
  run: RunThroughGate,
  request: (identityHeaders: IdentityHeaders) => RunningRequest,
  beforeLeaving: () => Promise<void> = async () => {},
): SubmissionHandle {
  let isUnderWay = false;
  let isAborted = false;
  let breakOff = (_: Error) => {};
  const brokenOff = new Promise<never>((_, reject) => {
    breakOff = reject;
  });

  const runAttempt = async (identityHeaders: IdentityHeaders): Promise<SendReply> => {
    if (!isAborted) await beforeLeaving();
    if (isAborted) throw new SendAbortedError();
    isUnderWay = true;
    try {
      return await request(identityHeaders).unwrap();
    } finally {
      isUnderWay = false;
    }
  };
  return startSubmission(() => ({
    unwrap: () => Promise.race([run(runAttempt), brokenOff]),
    abort: () => {
      isAborted = true;
      // A letter that was taken back doesn't wait for its captcha.
      if (!isUnderWay) breakOff(new SendAbortedError());
    },
  }));
}

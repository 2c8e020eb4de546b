import { isOutage } from '../outage';
import type { ApiError } from '../types';

/** The result of a change, once it is known. `Failure` is the service's error, unless a caller has translated it. */
export type KnownEnd<Answer = unknown, Failure = ApiError> =
  /** The change was made. `answer` is undefined if the answer was lost. */
  | { kind: 'done'; answer?: Answer }
  /** The service refused the change, or the change never reached it. */
  | { kind: 'failed'; error: Failure }
  /** The answer was lost, and the service has nothing that shows whether the change was made. */
  | { kind: 'unclear'; error: ApiError }
  /** Nothing to report: another account is on screen, or a later change has replaced this one. */
  | { kind: 'left' };

export type ChangeEnd<Answer = unknown, Failure = ApiError> =
  | KnownEnd<Answer, Failure>
  /** The answer was lost, and the service can't be asked now. `known` resolves when it has answered. */
  | { kind: 'unknown'; error: ApiError; known: Promise<KnownEnd<Answer, Failure>> };

/** What `send` returns instead of a request if the change has become pointless or impossible while it waited. */
export const notSent = (sentence = ''): { error: ApiError } => ({
  error: { status: 412, data: { code: 'NotSent', error: sentence } },
});

export const isNotSent = ({ data }: ApiError): boolean => data?.code === 'NotSent';

/** "We can't tell yet whether your password was changed." */
export const sayUnknown = (whether: string): string => `We can't tell yet whether ${whether}.`;

/** For an "unclear" result. Such changes can be repeated without harm. */
const sayUnclear = (whether: string): string => `We can't tell whether ${whether}. Please try again.`;

/** Called if the result isn't known yet, or never will be. `say("the code was sent")` returns the text for the user. */
export type TellUnknown = (say: (whether: string) => string) => void;

/** Translates a result for the caller. An unknown result is translated when it is known. */
export const readEnd = <Answer, Meaning>(
  end: ChangeEnd<Answer>,
  read: (end: KnownEnd<Answer>) => Meaning,
): Meaning | { kind: 'unknown'; error: ApiError; known: Promise<Meaning> } =>
  end.kind === 'unknown' ? { ...end, known: end.known.then(read) } : read(end);

export interface EndTellers<Answer = unknown> {
  done?: (answer?: Answer) => void;
  failed?: (error: ApiError) => void;
  /** Leave this out if the screen says nothing until the result is known. */
  unknown?: TellUnknown;
}

/**
 * Reports the result of a change. An unknown result is reported as such, and again when it is known. Resolves after the
 * last report, so that a form can stay as it was sent until then.
 */
export async function tellEnd<Answer>(end: ChangeEnd<Answer>, tell: EndTellers<Answer>): Promise<void> {
  if (end.kind === 'done') tell.done?.(end.answer);
  if (end.kind === 'failed') tell.failed?.(end.error);
  if (end.kind === 'unclear') tell.unknown?.(sayUnclear);
  if (end.kind !== 'unknown') return;
  tell.unknown?.(sayUnknown);
  await tellEnd(await end.known, tell);
}

/** Waits for the known result. For a form or switch that stays as it is until then. */
export async function waitForEnd<Answer, Failure>(
  change: ChangeEnd<Answer, Failure> | PromiseLike<ChangeEnd<Answer, Failure>>,
  tellUnknown?: TellUnknown,
): Promise<KnownEnd<Answer, Failure>> {
  const end = await change;
  if (end.kind === 'unclear') tellUnknown?.(sayUnclear);
  if (end.kind !== 'unknown') return end;
  tellUnknown?.(sayUnknown);
  return waitForEnd(end.known, tellUnknown);
}

/** Status numbers and the service's own texts. */
export type Refusals = readonly (number | string)[];

/**
 * Whether the change may have been made in spite of the error: the answer was lost, or it is one of `whenRepeated`.
 * `hadNetwork`: there was a network while the request was running.
 */
export function isPerhapsDone(error: ApiError, hadNetwork: boolean, whenRepeated: Refusals): boolean {
  const { status, data } = error;
  if (status === 'FETCH_ERROR' && !hadNetwork) return false;
  // Without the service's own record, the answer may come from a firewall and says nothing about the change.
  if (isOutage(error) || !data || data.isPerhapsDone) return true;
  return whenRepeated.some((refusal) => refusal === status || refusal === data.error);
}

/** The device or a gateway has stopped waiting, but the service may still be working on the request. */
export const isStillUnderWay = ({ status }: ApiError): boolean =>
  status === 'TIMEOUT_ERROR' || status === 408 || status === 504;

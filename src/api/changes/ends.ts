import { isOutage } from '@/api/outage';
import type { ApiError } from '@/api/types';

/** What became of a change, once it is known. */
export type KnownEnd<Answer = unknown> =
  /** It holds. There is no answer where the first one was lost. */
  | { kind: 'done'; answer?: Answer }
  /** It was refused, never left the device, or was looked for and isn't there. */
  | { kind: 'failed'; error: ApiError }
  /** There is nobody to tell: another account is on screen, or a later change has taken the place of this one. */
  | { kind: 'left' };

export type ChangeEnd<Answer = unknown> =
  | KnownEnd<Answer>
  /** The answer was lost, and the service can't be asked at the moment. `known` settles when it could be. */
  | { kind: 'unknown'; error: ApiError; known: Promise<KnownEnd<Answer>> };

/** For a change that turns out to be pointless or impossible when its turn has come: what `send` gives instead of a request. */
export const notSent = (sentence = ''): { error: ApiError } => ({
  error: { status: 412, data: { code: 'NotSent', error: sentence } },
});

export const isNotSent = ({ data }: ApiError): boolean => data?.code === 'NotSent';

/** "We can't tell yet whether your password was changed." */
export const sayUnknown = (whether: string): string => `We can't tell yet whether ${whether}.`;

/** Says of an end what it means to the one who asked; what isn't known yet gets its meaning when it is. */
export const readEnd = <Answer, Meaning>(
  end: ChangeEnd<Answer>,
  read: (end: KnownEnd<Answer>) => Meaning,
): Meaning | { kind: 'unknown'; error: ApiError; known: Promise<Meaning> } =>
  end.kind === 'unknown' ? { ...end, known: end.known.then(read) } : read(end);

export interface EndTellers<Answer = unknown> {
  done?: (answer?: Answer) => void;
  failed?: (error: ApiError) => void;
  /** Left out where a screen says nothing until it is known. */
  unknown?: () => void;
}

/** Says what became of a change, and says it once more when that was unknown and has turned out. */
export function tellEnd<Answer>(end: ChangeEnd<Answer>, tell: EndTellers<Answer>): void {
  if (end.kind === 'done') tell.done?.(end.answer);
  if (end.kind === 'failed') tell.failed?.(end.error);
  if (end.kind !== 'unknown') return;
  tell.unknown?.();
  void end.known.then((known) => tellEnd(known, tell));
}

/** For a form that stays as it is until the end is known. */
export async function waitForEnd<Answer>(
  change: PromiseLike<ChangeEnd<Answer>>,
  tellUnknown: () => void,
): Promise<KnownEnd<Answer>> {
  const end = await change;
  if (end.kind !== 'unknown') return end;
  tellUnknown();
  return end.known;
}

/** What a failure proves. */
export type Verdict =
  | 'failed'
  /** The service refuses to do it twice: it may have done it for this very request. */
  | 'perhaps-repeated'
  /** Nobody knows whether the request has arrived. */
  | 'lost';

/** Status numbers and the service's own sentences. */
export type Refusals = readonly (number | string)[];

/** `hadNetwork`: while the request was under way. */
export function judgeFailure(error: ApiError, hadNetwork: boolean, whenRepeated: Refusals): Verdict {
  const { status, data } = error;
  if (status === 'FETCH_ERROR' && !hadNetwork) return 'failed';
  // A firewall's page in place of the service's record says nothing.
  if (isOutage(error) || !data || data.isPerhapsDone) return 'lost';
  const isEcho = whenRepeated.some((refusal) => refusal === status || refusal === data.error);
  return isEcho ? 'perhaps-repeated' : 'failed';
}

/** The device or a gateway has stopped waiting, and the service may be at work on it still. */
export const isStillUnderWay = ({ status }: ApiError): boolean =>
  status === 'TIMEOUT_ERROR' || status === 408 || status === 504;

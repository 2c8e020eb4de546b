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

/**
 * Says what became of a change, and says it once more when that was unknown and has turned out. Settles when there is nothing
 * more to say: a form that waits for it stays as it was sent.
 */
export async function tellEnd<Answer>(end: ChangeEnd<Answer>, tell: EndTellers<Answer>): Promise<void> {
  if (end.kind === 'done') tell.done?.(end.answer);
  if (end.kind === 'failed') tell.failed?.(end.error);
  if (end.kind !== 'unknown') return;
  tell.unknown?.();
  await tellEnd(await end.known, tell);
}

/** For whatever stays as it is until the end is known, such as a form or a switch. */
export async function waitForEnd<Answer>(
  change: ChangeEnd<Answer> | PromiseLike<ChangeEnd<Answer>>,
  tellUnknown?: () => void,
): Promise<KnownEnd<Answer>> {
  const end = await change;
  if (end.kind !== 'unknown') return end;
  tellUnknown?.();
  return end.known;
}

/** Status numbers and the service's own sentences. */
export type Refusals = readonly (number | string)[];

/**
 * Whether the request may have done its work all the same: its answer was lost, or is the one that `whenRepeated` the same
 * request gets. `hadNetwork`: while it was under way.
 */
export function isPerhapsDone(error: ApiError, hadNetwork: boolean, whenRepeated: Refusals): boolean {
  const { status, data } = error;
  if (status === 'FETCH_ERROR' && !hadNetwork) return false;
  // A firewall's page in place of the service's record says nothing.
  if (isOutage(error) || !data || data.isPerhapsDone) return true;
  return whenRepeated.some((refusal) => refusal === status || refusal === data.error);
}

/** The device or a gateway has stopped waiting, and the service may be at work on it still. */
export const isStillUnderWay = ({ status }: ApiError): boolean =>
  status === 'TIMEOUT_ERROR' || status === 408 || status === 504;

import { getElapsed } from '@/platform/clock';

/** When the service refuses second factors, after too many wrong ones. In milliseconds since the epoch. */
export interface Lockout {
  since: number;
  until: number;
}

export const getSecondsLeft = ({ since, until }: Lockout, now: number): number =>
  Math.max(0, Math.ceil((until - since - getElapsed(since, now)) / 1000));

export function describeLockout(secondsLeft: number): string {
  const refusal = 'Too many incorrect second-factor attempts.';
  if (secondsLeft <= 0) return `${refusal} You can try again now.`;
  const minutes = Math.ceil(secondsLeft / 60);
  return `${refusal} Try again in ${minutes > 1 ? `${minutes} minutes` : `${secondsLeft} seconds`}.`;
}

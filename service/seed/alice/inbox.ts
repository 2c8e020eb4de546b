import type { User } from '../../world/types';
import type { World } from '../../world/world';
import { DAY, HOUR, MINUTE, type SeedMessage, storeSeedMessage } from '../seedMessage';
import { friendsMessages } from './friends';
import { digest, newsletters } from './newsletters';
import { notices } from './notices';
import { tripMessages } from './trips';

const NEWEST = 95;
const OLDEST_TODAY = 84;
const OLDEST_SPECIAL = 45;
const OLDEST_THIS_YEAR = 6;

/** The age of each message: many from today, and the last five over a year old. */
function ageOf(id: number): number {
  if (id >= OLDEST_TODAY) {
    const place = NEWEST - id;
    // The newest two are only minutes old, so that a code in them is still valid.
    return place < 2 ? (1 + place) * MINUTE : (place - 1) * 1.8 * HOUR;
  }
  if (id >= OLDEST_SPECIAL) return (30 + (OLDEST_TODAY - 1 - id) * 10) * HOUR;
  if (id >= OLDEST_THIS_YEAR) return ageOf(OLDEST_SPECIAL) + (OLDEST_SPECIAL - id) * 16 * HOUR;
  return (400 + (OLDEST_THIS_YEAR - id) * 9) * DAY;
}

export function fillInbox(world: World, alice: User, now: number): void {
  const special = new Map<number, SeedMessage>([
    ...friendsMessages(world, now),
    ...tripMessages(now),
    ...newsletters(),
    ...notices(now),
    [44, { ...digest(44), flagged: true }],
  ]);
  for (let id = 1; id <= NEWEST; id += 1) {
    const message = special.get(id) ?? digest(id);
    const place = { folder: 'alice-inbox', id, storedAt: now - ageOf(id) };
    storeSeedMessage(world, alice, place, { ...message, seen: message.seen ?? id < OLDEST_TODAY });
  }
}

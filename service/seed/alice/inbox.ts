import type { User } from '../../world/types';
import type { World } from '../../world/world';
import { DAY, HOUR, MINUTE, type SeedLetter, storeLetter } from '../letter';
import { friendsLetters } from './friends';
import { digest, newsletters } from './newsletters';
import { notices } from './notices';
import { tripLetters } from './trips';

const NEWEST = 95;
const OLDEST_TODAY = 84;
const OLDEST_SPECIAL = 45;
const OLDEST_THIS_YEAR = 6;

/** How long ago each letter came: today's close together, the last five over a year back. */
function ageOf(id: number): number {
  if (id >= OLDEST_TODAY) {
    const place = NEWEST - id;
    // The newest two are minutes old, so that a code among them still counts.
    return place < 2 ? (1 + place) * MINUTE : (place - 1) * 1.8 * HOUR;
  }
  if (id >= OLDEST_SPECIAL) return (30 + (OLDEST_TODAY - 1 - id) * 10) * HOUR;
  if (id >= OLDEST_THIS_YEAR) return ageOf(OLDEST_SPECIAL) + (OLDEST_SPECIAL - id) * 16 * HOUR;
  return (400 + (OLDEST_THIS_YEAR - id) * 9) * DAY;
}

export function fillInbox(world: World, alice: User, now: number): void {
  const special = new Map<number, SeedLetter>([
    ...friendsLetters(world, now),
    ...tripLetters(now),
    ...newsletters(),
    ...notices(now),
    [44, { ...digest(44), flagged: true }],
  ]);
  for (let id = 1; id <= NEWEST; id += 1) {
    const letter = special.get(id) ?? digest(id);
    const place = { folder: 'alice-inbox', id, storedAt: now - ageOf(id) };
    storeLetter(world, alice, place, { ...letter, seen: letter.seen ?? id < OLDEST_TODAY });
  }
}

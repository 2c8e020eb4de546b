/*
 * Decides whether a local part may be used for a new address. The form is checked first, by the
 * rules of its kind, and then the full address is looked up in `world.takenAddresses`.
 */
import { refuse } from '../http/refusal';
import type { World } from './world';

const PERSONAL = /^[a-z0-9]+(?:\.[a-z0-9]+)*$/;
const HIDDEN = /^[a-z0-9-]{16}$/;

type NameKind = 'sign-up' | 'personal' | 'workspace' | 'hidden';

function isValid(name: string, kind: NameKind): boolean {
  if (kind === 'hidden') return HIDDEN.test(name);
  // Dots don't count towards the length at sign-up: 'a.b.cd' counts as 4 and is refused, but as
  // 'personal' it counts as 6 and passes.
  const { length } = kind === 'sign-up' ? name.replaceAll('.', '') : name;
  if (!PERSONAL.test(name) || length > 30) return false;
  return kind === 'workspace' ? /[a-z]/.test(name) : length >= 5;
}

/** Refuses a local part that is malformed or was ever used. */
export function expectFreeName(
  world: World,
  name: string,
  domain: string,
  kind: NameKind,
  taken: { sentence: string; code?: string } = { sentence: 'Address already exists' },
): void {
  if (!isValid(name, kind)) refuse(400, 'Invalid username');
  if (world.takenAddresses.has(`${name}@${domain}`)) {
    refuse(409, taken.sentence, taken.code ? { code: taken.code } : {});
  }
}

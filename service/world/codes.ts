/*
 * Mails six-digit codes and checks them, with one mailbox record for each pair of purpose and
 * account. `send()` limits how often mail goes out and stores a new code, `check()` compares an
 * entry with it and counts failures, and `spend()` removes it. Callers must call `spend()` after a
 * successful `check()`, which leaves the code usable. Times come from the world's clock, so a test
 * can move past each limit.
 */
import { randomInt } from 'node:crypto';
import { refuse } from '../http/refusal';
import type { User } from './types';
import type { World } from './world';

const LIFETIME_MS = 900_000;
const COOLDOWN_MS = 60_000;
const RATE_WINDOW_MS = 300_000;
const SENDS_PER_WINDOW = 3;
const TRIES = 5;
const FREEZE_MS = 600_000;

type CodePurpose = 'recovery-email' | 'password-reset';

interface Mailbox {
  code: string | null;
  expiresAt: number;
  wrong: number;
  frozenUntil: number;
  sentAt: number[];
}

const seconds = (ms: number) => Math.ceil(ms / 1000);

/** Six-digit codes sent by mail. Each account has one valid code for each purpose. */
export class MailedCodes {
  #world: World;
  #boxes = new Map<string, Mailbox>();

  constructor(world: World) {
    this.#world = world;
  }

  clear(): void {
    this.#boxes.clear();
  }

  #box(user: User, purpose: CodePurpose): Mailbox {
    const key = `${purpose} ${user.id}`;
    const box = this.#boxes.get(key) ?? { code: null, expiresAt: 0, wrong: 0, frozenUntil: 0, sentAt: [] };
    this.#boxes.set(key, box);
    return box;
  }

  send(user: User, purpose: CodePurpose, to: string): void {
    const now = this.#world.clock.now();
    const box = this.#box(user, purpose);
    // With no earlier send the sum is negative infinity, so a first code never waits.
    const cooldown = (box.sentAt.at(-1) ?? Number.NEGATIVE_INFINITY) + COOLDOWN_MS - now;
    if (cooldown > 0) refuse(400, 'Cooldown active', { retry_after: seconds(cooldown) });
    box.sentAt = box.sentAt.filter((time) => time > now - RATE_WINDOW_MS);
    if (box.sentAt.length >= SENDS_PER_WINDOW) {
      // A slot opens when the oldest counted send leaves the window. With sends at 0, 60 and 120
      // s, a fourth at 180 s must wait 0 + 300 - 180 = 120 s.
      const wait = box.sentAt[0]! + RATE_WINDOW_MS - now;
      refuse(429, 'Rate limit exceeded', { retry_after: seconds(wait) });
    }
    // Comes before the box changes, so a failed send keeps the earlier code and uses up no send.
    if (to.endsWith('@bounce.example')) refuse(503, 'Failed to send verification email');

    const code = String(randomInt(1_000_000)).padStart(6, '0');
    // A new code resets the wrong tries but not `frozenUntil`, so it doesn't lift a freeze.
    Object.assign(box, { code, expiresAt: now + LIFETIME_MS, wrong: 0 });
    box.sentAt.push(now);
    this.#world.mailedCodes.set(user.id, { kind: purpose, code, to, at: new Date().toISOString() });
  }

  /** Refuses a wrong code. A right one stays valid until it is used. */
  check(user: User, purpose: CodePurpose, code: string): void {
    const now = this.#world.clock.now();
    const box = this.#box(user, purpose);
    if (box.frozenUntil > now) {
      refuse(400, 'Too many attempts', { retry_after: seconds(box.frozenUntil - now) });
    }
    if (box.code === null) refuse(400, 'No pending verification');
    if (box.expiresAt <= now) refuse(400, 'Verification code expired');
    if (box.code === code) return;
    box.wrong += 1;
    if (box.wrong < TRIES) refuse(400, `Invalid verification code, ${TRIES - box.wrong} attempts left`);
    // The fifth wrong try starts the freeze. The count restarts at 0, which gives five new tries
    // afterwards.
    Object.assign(box, { wrong: 0, frozenUntil: now + FREEZE_MS });
    refuse(400, 'Too many attempts', { retry_after: seconds(FREEZE_MS) });
  }

  spend(user: User, purpose: CodePurpose): void {
    this.#box(user, purpose).code = null;
  }
}

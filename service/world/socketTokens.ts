import type { Session } from './types';
import { newToken, type World } from './world';

const LIFETIME_MS = 5 * 60_000;

/** Short-lived tokens that open the event socket for one session. */
export class SocketTokens {
  #world: World;
  #tokens = new Map<string, { session: Session; expiresAt: number }>();

  constructor(world: World) {
    this.#world = world;
  }

  issue(session: Session): string {
    const token = newToken();
    this.#tokens.set(token, { session, expiresAt: this.#world.clock.now() + LIFETIME_MS });
    return token;
  }

  /** The session of a token. A bearer token of an older version works too. */
  read(token: string): Session | null {
    const known = this.#tokens.get(token);
    const isFresh = known !== undefined && known.expiresAt > this.#world.clock.now();
    const session = isFresh ? known.session : this.#world.sessions.get(token.replace(/^legacy-/, 'legacy_'));
    return session?.state === 'valid' ? session : null;
  }

  clear(): void {
    this.#tokens.clear();
  }
}

import { newToken, type World } from './world';

/** Tokens that connect two steps of a flow, such as an activation or a password reset. */
export class OneTimeTokens {
  #world: World;
  #lifetimeMs: number;
  #tokens = new Map<string, { userId: string; expiresAt: number }>();

  constructor(world: World, lifetimeMs: number) {
    this.#world = world;
    this.#lifetimeMs = lifetimeMs;
  }

  issue(userId: string): string {
    const token = newToken();
    this.#tokens.set(token, { userId, expiresAt: this.#world.clock.now() + this.#lifetimeMs });
    return token;
  }

  read(token: string): string | null {
    const known = this.#tokens.get(token);
    return known && known.expiresAt > this.#world.clock.now() ? known.userId : null;
  }

  spend(token: string): void {
    this.#tokens.delete(token);
  }

  clear(): void {
    this.#tokens.clear();
  }
}

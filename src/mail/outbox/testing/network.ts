import type { createDice } from '@/testing/dice';
import { windowLife } from './windowLife';

/** What happens to a request instead of a normal answer. */
export type Trouble = 'never arrives' | 'answer lost' | 503 | 400 | 401;

interface Journey {
  name: string;
  /** The first call brings the request to the service, the second brings the answer back. */
  advance: () => Promise<void>;
}

const LOST = () => new TypeError('Failed to fetch');

/**
 * Each request of the application waits until the test lets it go on. So one seed always gives the same order of
 * events. The test's own requests pass at once.
 */
export function createStandingNetwork({ pick }: ReturnType<typeof createDice>, log: string[]) {
  const send = globalThis.fetch;
  const travelling = new Set<Journey>();
  const awaited: { path: RegExp; trouble: Trouble }[] = [];
  let passing = 0;

  function takeTrouble(name: string): Trouble | undefined {
    const index = awaited.findIndex(({ path }) => path.test(name));
    return index < 0 ? undefined : awaited.splice(index, 1)[0]?.trouble;
  }

  /** Gives the request to the service. Null if request or answer is to be lost. */
  async function exchange(name: string, request: Request): Promise<Response | null> {
    const trouble = takeTrouble(name);
    if (trouble) log.push(`${name} ${trouble}`);
    if (trouble === 'never arrives') return null;
    if (typeof trouble === 'number') return Response.json({}, { status: trouble });
    // The desk's accounts have tokens in place of a session with cookies. A renewal would remove these, so the service
    // doesn't get it.
    if (name.endsWith('/auth/refresh')) return Response.json({});
    const userId = request.headers.get('x-user-id');
    if (userId) request.headers.set('authorization', `Bearer legacy-${userId}`);
    const response = await send(request);
    const body = await response.arrayBuffer();
    log.push(`${name} ${response.status} ${new TextDecoder().decode(body).slice(0, 120)}`);
    return trouble === 'answer lost' ? null : new Response(body.byteLength ? body : null, response);
  }

  const travel = (name: string, request: Request) =>
    new Promise<Response>((resolve, reject) => {
      const end = (finish: () => void) => {
        travelling.delete(journey);
        finish();
      };
      const journey: Journey = {
        name,
        async advance() {
          const answer = await exchange(name, request);
          journey.advance = async () => end(() => (answer ? resolve(answer) : reject(LOST())));
        },
      };
      travelling.add(journey);
      request.signal.addEventListener('abort', () => end(() => reject(request.signal.reason)));
    });

  globalThis.fetch = async (input, init) => {
    const isOfApplication = init?.cache === 'no-store' && String(input).includes('/v1/');
    // A dead window sends nothing more. Its renewal of the session goes on, because others may wait for it.
    const isRenewal = String(input).endsWith('/auth/refresh');
    if (isOfApplication && !isRenewal && windowLife.getStore()?.isDead) return new Promise(() => {});
    if (isOfApplication && !String(input).includes('/identity/')) {
      const request = new Request(input, init);
      return travel(`${request.method} ${new URL(request.url).pathname}`, request);
    }
    passing += 1;
    return send(input, init).finally(() => {
      passing -= 1;
    });
  };

  /** Resolves when everything that follows from the last event has run. */
  async function settle(): Promise<void> {
    for (let quietTurns = 0; quietTurns < 12; quietTurns += 1) {
      if (passing > 0) quietTurns = 0;
      // Encryption pauses with timers.
      await new Promise((resolve) => (quietTurns % 4 === 3 ? setTimeout(resolve, 0) : setImmediate(resolve)));
    }
  }

  return {
    settle,
    isQuiet: () => travelling.size === 0,
    /** The next request to this path fails in this way. */
    trouble: (path: RegExp, trouble: Trouble) => void awaited.push({ path, trouble }),
    /** Moves one request a step further. False if none is running. */
    async advance(): Promise<boolean> {
      if (travelling.size === 0) return false;
      await pick([...travelling]).advance();
      await settle();
      return true;
    },
    calm: () => void awaited.splice(0),
    remove: () => {
      globalThis.fetch = send;
    },
  };
}

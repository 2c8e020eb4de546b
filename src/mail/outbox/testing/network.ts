import type { MessageRow } from '@/mail/records';
import type { createDice } from '@/testing/dice';
import type { Desk } from './desk';
import { windowLife } from './windowLife';

/** What happens to a request instead of a normal answer. */
export type Trouble = 'never arrives' | 'answer lost' | 'repeated' | 503 | 400 | 401;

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
export function createStandingNetwork(
  { pick }: Pick<ReturnType<typeof createDice>, 'pick'>,
  log: string[],
  announce: (row: MessageRow) => void,
) {
  const send = globalThis.fetch;
  const travelling = new Set<Journey>();
  const awaited: { path: RegExp; trouble: Trouble }[] = [];
  let passing = 0;

  function takeTrouble(name: string): Trouble | undefined {
    const index = awaited.findIndex(({ path }) => path.test(name));
    return index < 0 ? undefined : awaited.splice(index, 1)[0]?.trouble;
  }

  /** Announces what a request has stored, as the service does over its socket. */
  async function follow({ method, url, headers }: Request, answer: Response): Promise<void> {
    if (method !== 'POST' || !/(submit|cancel)$/.test(url) || !answer.ok) return;
    const { uid, id = uid, mailbox } = await answer.json();
    if (!mailbox) return;
    const stored = await send(new URL(`/v1/mailboxes/${mailbox}/messages/${id}`, url), {
      headers: { authorization: headers.get('authorization')!, 'x-user-id': headers.get('x-user-id')! },
    });
    if (stored.ok) announce(await stored.json());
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
    // A browser repeats a request whose answer broke off, and the application gets only the second answer.
    if (trouble === 'repeated') await follow(request, await send(request.clone()));
    const response = await send(request);
    await follow(request, response.clone());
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

  /** Moves one request a step further. False if none is running. */
  async function advance(): Promise<boolean> {
    if (travelling.size === 0) return false;
    await pick([...travelling]).advance();
    await settle();
    return true;
  }

  return {
    settle,
    advance,
    /** Lets time pass on these desks until no request and no timer is left. */
    async finish(desks: readonly Pick<Desk, 'pass'>[]): Promise<void> {
      // All quiet turns together last longer than any timer. After each event, new requests may follow.
      for (let quietTurns = 0; quietTurns < 9; quietTurns += 1) {
        await settle();
        if ((await advance()) || desks.map((desk) => desk.pass(10_000)).some(Boolean)) quietTurns = 0;
      }
    },
    isQuiet: () => travelling.size === 0,
    /** The next request to this path fails in this way. */
    trouble: (path: RegExp, trouble: Trouble) => void awaited.push({ path, trouble }),
    calm: () => void awaited.splice(0),
    remove: () => {
      globalThis.fetch = send;
    },
  };
}

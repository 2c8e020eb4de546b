/*
 * Lets tests talk to a real running service over HTTP. `startTestService` starts one and hands out
 * clients, which keep their cookies and user id apart from each other. `signIn` fetches a ticket,
 * sends the login and remembers the user id, and `send` then adds that id and the cookies to later
 * requests.
 */
import { sha256Hex } from '../keys';
import { ADAM, ALICE, BOB, CAROL, MIA, OLIVIA } from '../seed/accounts';
import { type RunningService, type ServiceOptions, startService } from '../server';

export const ACCOUNTS = { alice: ALICE, bob: BOB, carol: CAROL, olivia: OLIVIA, adam: ADAM, mia: MIA };
export type Login = keyof typeof ACCOUNTS;

export interface Answer {
  status: number;
  headers: Headers;
  // biome-ignore lint/suspicious/noExplicitAny: tests read answers as a client without types would
  body: any;
}

interface Wish {
  body?: unknown;
  headers?: Record<string, string>;
  signal?: AbortSignal;
}

/** A client with its own cookies, like one installation of the application. */
export class TestClient {
  readonly #url: string;
  readonly cookies = new Map<string, string>();
  /**
   * Empty until a sign-in succeeds, and as long as it is empty no `x-user-id` header is sent.
   */
  userId = '';

  constructor(url: string) {
    this.#url = url;
  }

  async send(method: string, path: string, { body, headers = {}, signal }: Wish = {}): Promise<Answer> {
    const cookie = [...this.cookies].map(([name, value]) => `${name}=${value}`).join('; ');
    // Spreading an empty string or `false` adds nothing, so headers without a value are left out.
    // The caller's headers come last and replace the others if they are spelled in the same lower
    // case.
    const response = await fetch(this.#url + path, {
      method,
      signal,
      headers: {
        ...(cookie && { cookie }),
        ...(this.userId && { 'x-user-id': this.userId }),
        ...(body !== undefined && { 'content-type': 'application/json' }),
        ...headers,
      },
      body: body === undefined ? undefined : JSON.stringify(body),
    });
    for (const line of response.headers.getSetCookie()) {
      // Keeps the name and the text up to the first semicolon, and ignores attributes such as the
      // path or the lifetime. `sid=abc; Path=/` stores `abc`, while `sid=; Max-Age=0` has an empty
      // value and removes the cookie.
      const [, name = '', value = ''] = /^([^=]+)=([^;]*)/.exec(line) ?? [];
      if (value === '') this.cookies.delete(name);
      else this.cookies.set(name, value);
    }
    // A body can be read only once, so it is taken as text and parsed only when the content type
    // mentions JSON.
    const raw = await response.text();
    const isJson = response.headers.get('content-type')?.includes('json');
    return { status: response.status, headers: response.headers, body: isJson ? JSON.parse(raw) : raw };
  }

  get(path: string, wish?: Wish): Promise<Answer> {
    return this.send('GET', path, wish);
  }

  post(path: string, body?: unknown, headers?: Record<string, string>): Promise<Answer> {
    return this.send('POST', path, { body, headers });
  }

  /** Gets a new context ticket and returns its headers. */
  async ticket(): Promise<Record<string, string>> {
    const { body } = await this.post('/identity/v1/collect', {
      app_version: '1.0.0',
      client_time: new Date().toISOString(),
    });
    return { 'x-client-id': body.client_id, 'x-context-token': body.token };
  }

  async signIn(login: Login, more: Record<string, unknown> = {}): Promise<Answer> {
    // Accounts with a role sign in by address as enterprise users, the others by their key in
    // `ACCOUNTS`, such as `alice`. `more` is spread last and can replace any of these fields.
    const { address, password, role } = ACCOUNTS[login];
    const answer = await this.post(
      '/v1/auth/sign-in',
      {
        isEnterprise: role !== undefined,
        ...(role ? { email: address } : { username: login }),
        password: sha256Hex(password),
        deviceId: 'test-device',
        platform: 'android',
        ...more,
      },
      await this.ticket(),
    );
    // A refused sign-in leaves the old id in place and returns the answer, so a test can examine
    // it.
    if (answer.status === 200) this.userId = answer.body.id;
    return answer;
  }
}

export interface TestService extends RunningService {
  client(): TestClient;
  signedIn(login: Login): Promise<TestClient>;
  /** Calls the controls for tests. */
  dev(method: string, path: string, body?: unknown): Promise<Answer>;
}

/** Starts a service for one test, on a free port. */
export async function startTestService(options?: ServiceOptions): Promise<TestService> {
  const running = await startService(options);
  // The controls use a client of their own, which never signs in and shares no cookies with the
  // test's clients.
  const control = new TestClient(running.url);
  return {
    ...running,
    client: () => new TestClient(running.url),
    async signedIn(login) {
      const client = new TestClient(running.url);
      const answer = await client.signIn(login);
      // Stops here with the service's answer in the message, so that a test doesn't go on with a
      // client that isn't signed in.
      if (answer.status !== 200)
        throw new Error(`${login} could not sign in: ${JSON.stringify(answer.body)}`);
      return client;
    },
    dev: (method, path, body) => control.send(method, `/dev${path}`, { body }),
  };
}

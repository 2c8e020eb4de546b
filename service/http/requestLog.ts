import type { IncomingMessage } from 'node:http';

const LONG_BODY = 100 * 1024;
const LONG_TEXT = 1000;
const KEPT = 5000;

export interface Exchange {
  n: number;
  at: string;
  method: string;
  path: string;
  query: Record<string, string>;
  headers: Record<string, string>;
  body: unknown;
  /** Null until the request is answered. 499 when the client broke it off, 444 when a rule dropped it. */
  status: number | null;
}

/** Cuts the long texts of a body and notes their length. All its fields stay. */
function shorten(value: unknown): unknown {
  if (typeof value === 'string') {
    return value.length > LONG_TEXT ? `${value.slice(0, LONG_TEXT)}… (${value.length} characters)` : value;
  }
  if (Array.isArray(value)) return value.map(shorten);
  if (typeof value === 'object' && value !== null) {
    return Object.fromEntries(Object.entries(value).map(([key, entry]) => [key, shorten(entry)]));
  }
  return value;
}

export function readableBody(raw: string): unknown {
  if (raw === '') return null;
  let body: unknown = raw;
  try {
    body = JSON.parse(raw);
  } catch {
    // Other bodies are logged unchanged.
  }
  return raw.length > LONG_BODY ? shorten(body) : body;
}

/** The requests of all clients, in order. Tests read here what was sent. */
export class RequestLog {
  #exchanges: Exchange[] = [];
  #count = 0;

  begin(incoming: IncomingMessage): Exchange {
    const url = new URL(incoming.url ?? '/', 'http://localhost');
    this.#count += 1;
    const exchange: Exchange = {
      n: this.#count,
      at: new Date().toISOString(),
      method: incoming.method ?? 'GET',
      path: url.pathname,
      query: Object.fromEntries(url.searchParams),
      headers: Object.fromEntries(
        Object.entries(incoming.headers).map(([name, value]) => [name, [value].flat().join(', ')]),
      ),
      body: null,
      status: null,
    };
    this.#exchanges.push(exchange);
    if (this.#exchanges.length > KEPT) this.#exchanges.shift();
    return exchange;
  }

  since(n: number): Exchange[] {
    return this.#exchanges.filter((exchange) => exchange.n > n);
  }

  clear(): void {
    this.#exchanges = [];
    this.#count = 0;
  }
}

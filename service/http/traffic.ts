/*
 * Middleware that records requests with their outcome and can delay, replace, drop, slow down, cut
 * or hold open an answer. The body is read first and then a rule is looked up. Without `after`, a
 * replacing rule keeps the route handler from running; with it, the handler does its work and the
 * answer is changed afterwards. Answers of an unusual shape are written straight to Node's
 * response, and the framework gets `RESPONSE_ALREADY_SENT` instead. The log and the rules are
 * shared through one `Traffic` object.
 */
import { type ServerResponse, STATUS_CODES } from 'node:http';
import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import type { Next } from 'hono';
import type { Call } from './app';
import { RequestLog, readableBody } from './requestLog';
import { type Rule, Rules, replacesWork, shapesAnswer, waitFor } from './rules';

/**
 * Noted in the log for a dropped request; the client gets no status at all.
 */
const DROPPED = 444;
/**
 * Noted when the response closes before it was completely written.
 */
const BROKEN_OFF = 499;
const PORTION_MS = 50;

export class Traffic {
  readonly log = new RequestLog();
  readonly rules = new Rules();

  clear(): void {
    this.rules.clear();
    this.log.clear();
  }
}

/** Reads the whole body before any waiting: a complete request is carried out even when the client disconnects. */
async function readLoggedBody(c: Call): Promise<unknown> {
  // Uploaded files are logged by name, type and size, without their contents.
  if (/^multipart\//i.test(c.req.header('content-type') ?? '')) {
    const form = Object.entries(await c.req.parseBody());
    return Object.fromEntries(
      form.map(([name, value]) => [
        name,
        value instanceof File ? { name: value.name, type: value.type, size: value.size } : value,
      ]),
    );
  }
  return readableBody(await c.req.text());
}

function replacement(rule: Rule): Response {
  // A rule without a body gets a default: status 404 gives "Not Found" as error and message,
  // status 200 gives an empty object.
  const status = rule.status ?? 200;
  const sentence = STATUS_CODES[status] ?? 'Error';
  const body = rule.body ?? (status >= 400 ? { error: sentence, message: sentence } : {});
  // The `Response` constructor throws when these statuses come with a body, so a body in the rule
  // is ignored here.
  if (status === 204 || status === 304) return new Response(null, { status });
  return typeof body === 'string'
    ? new Response(body, { status, headers: { 'content-type': 'text/plain; charset=utf-8' } })
    : Response.json(body, { status });
}

async function writeSlowly(outgoing: ServerResponse, bytes: Uint8Array, rule: Rule): Promise<void> {
  const end = Math.min(bytes.length, rule.cutAfter ?? bytes.length);
  // At 1000 bytes per second a portion is 50 bytes, followed by a pause of 50 ms. At 5 per second,
  // 0.25 rounds to 0, and the minimum of 1 keeps the loop moving. Without a speed the whole body
  // is one portion.
  const portion = rule.bytesPerSecond
    ? Math.max(1, Math.round((rule.bytesPerSecond * PORTION_MS) / 1000))
    : Math.max(1, end);
  for (let sent = 0; sent < end && !outgoing.destroyed; sent += portion) {
    // Waits until the portion is handed over, so that a slow client holds the loop back. The
    // callback also runs when the write fails, and then `destroyed` ends the loop.
    await new Promise((resolve) =>
      outgoing.write(bytes.subarray(sent, Math.min(end, sent + portion)), resolve),
    );
    if (rule.bytesPerSecond) await new Promise((resolve) => setTimeout(resolve, PORTION_MS));
  }
  // Compared with undefined because 0 is a valid cut: the client gets the headers and then a
  // broken connection.
  if (rule.cutAfter !== undefined) outgoing.destroy();
  else outgoing.end();
}

/** Writes the answer without the framework, which can't slow it down, cut it or leave it open. */
async function writeShaped(outgoing: ServerResponse, answer: Response, rule: Rule): Promise<void> {
  for (const [name, value] of answer.headers) {
    if (name !== 'set-cookie') outgoing.setHeader(name, value);
  }
  // Iterating gives each cookie as a separate entry, and `setHeader` would keep just the last one.
  // The array sends them all.
  const cookies = answer.headers.getSetCookie();
  if (cookies.length > 0) outgoing.setHeader('set-cookie', cookies);
  outgoing.statusCode = answer.status;

  if (rule.open) {
    // With a length the client would take the answer as complete after that many bytes, though it
    // is meant to stay open.
    outgoing.removeHeader('content-length');
    outgoing.flushHeaders();
    let left = rule.cutAfter ?? Number.POSITIVE_INFINITY;
    const reader = answer.body?.getReader();
    // With `cutAfter` 10 and pieces of 8 bytes, this writes 8 and then 2 bytes; `left` falls to -6
    // and the loop stops.
    for (let piece = await reader?.read(); piece?.value && left > 0; piece = await reader?.read()) {
      outgoing.write(piece.value.subarray(0, left));
      left -= piece.value.length;
    }
    // The answer stays open until the rule's promise settles.
    await rule.released;
    outgoing.end();
    return;
  }
  const bytes = new Uint8Array(await answer.arrayBuffer());
  // The length is that of the whole body even when `cutAfter` is smaller, so the client can tell
  // that bytes are missing.
  if (rule.noLength) outgoing.removeHeader('content-length');
  else outgoing.setHeader('content-length', bytes.length);
  outgoing.flushHeaders();
  await writeSlowly(outgoing, bytes, rule);
}

/** Logs every request and applies the tests' rules to it, except for the requests of the test controls. */
export function watchTraffic(traffic: Traffic, onAnswer: (path: string, status: number) => void) {
  return async (c: Call, next: Next): Promise<void> => {
    if (c.req.path.startsWith('/dev/')) return next();
    c.set('beganAt', Date.now());
    const { incoming, outgoing } = c.env;
    const exchange = traffic.log.begin(incoming);
    const finish = (status: number) => {
      exchange.status = status;
      onAnswer(exchange.path, status);
    };
    // Covers both the normal end and a lost connection. A status that is already set, as after a
    // drop, stays.
    outgoing.on('close', () => {
      if (exchange.status === null) finish(outgoing.writableFinished ? outgoing.statusCode : BROKEN_OFF);
    });
    const drop = () => {
      finish(DROPPED);
      outgoing.destroy();
      c.res = RESPONSE_ALREADY_SENT;
    };

    try {
      exchange.body = await readLoggedBody(c);
    } catch {
      // The client disconnected before the body was complete.
      return drop();
    }

    // Taken after the body has arrived, so a request that breaks off during its upload uses up no
    // rule.
    const rule = traffic.rules.take(incoming);
    if (!rule) return next();
    if (!rule.after) await waitFor(rule);
    if (!rule.after && replacesWork(rule)) {
      if (rule.drop) return drop();
      c.res = replacement(rule);
    } else {
      // The handler's changes to the data stay, even if its answer is dropped or replaced below.
      await next();
      if (rule.after) {
        await waitFor(rule);
        if (rule.drop) return drop();
        if (replacesWork(rule)) {
          // Hono copies the headers of the old answer to the new one when `c.res` is set, and the
          // old length would not fit the new body.
          c.res.headers.delete('content-length');
          c.res = replacement(rule);
        }
      }
    }
    for (const [name, value] of Object.entries(rule.headers ?? {})) c.res.headers.set(name, value);
    if (!shapesAnswer(rule)) return;
    const answer = c.res;
    // Not awaited, since an open answer can last until the test releases it. Errors must be caught
    // here because no caller sees them.
    void writeShaped(outgoing, answer, rule).catch((error: unknown) => {
      console.error(error);
      outgoing.destroy();
    });
    c.res = RESPONSE_ALREADY_SENT;
  };
}

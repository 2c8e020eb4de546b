/*
 * Checks the bodies and queries of requests and gives them their types. Small checks are combined
 * into larger ones by functions such as `list` and `record`, which hand the same list of faults
 * down to their parts. `readBody` and `readQuery` both end in `readRecord`, which throws a refusal
 * if that list has entries. So a route gets either a value that passed its checks or no value at
 * all.
 */
import type { Context } from 'hono';
import { AES_TEXT, PUBLIC_KEY, SEALED, SIGNATURE } from '../keys';
import { refuseFields } from './refusal';

/**
 * Reads one value. Faults are collected by field name, not thrown, so that one answer names every mistake of a body.
 * The value returned after a fault is never used.
 */
export type Check<T> = (value: unknown, name: string, faults: string[]) => T;

export type Shape = Record<string, Check<unknown>>;
/**
 * Derives the type of the result from the shape: `{ id: text, size: optional(int) }` gives `id:
 * string` and `size: number | undefined`.
 */
export type Read<S extends Shape> = { [Key in keyof S]: ReturnType<S[Key]> };

/**
 * The return type `never` fits any `T`, so a check can return this call directly.
 */
function fault(faults: string[], name: string, problem: string): never {
  faults.push(`${name} ${problem}`);
  return undefined as never;
}

function check<T>(problem: string, accepts: (value: unknown) => boolean): Check<T> {
  return (value, name, faults) => {
    // Comes before `accepts`, so that a missing field is reported as missing and not as a wrong
    // type. Null isn't missing: it goes to `accepts`.
    if (value === undefined) return fault(faults, name, 'is required');
    return accepts(value) ? (value as T) : fault(faults, name, problem);
  };
}

export const text = check<string>('must be text', (value) => typeof value === 'string');
export const filledText = check<string>(
  'must be text that is not empty',
  (value) => typeof value === 'string' && value.trim() !== '',
);
export const bool = check<boolean>('must be true or false', (value) => typeof value === 'boolean');
/**
 * Converts nothing: the text "5" is refused, and so are NaN and the infinities.
 */
export const num = check<number>('must be a number', (value) => Number.isFinite(value));
export const int = check<number>('must be a whole number', (value) => Number.isSafeInteger(value));
export const anything: Check<unknown> = (value) => value;

/**
 * The pattern must not have the flag `g` or `y`. With them, `test` remembers its last position,
 * and the same text could pass once and fail the next time.
 */
function matching(pattern: RegExp, problem: string): Check<string> {
  return check(problem, (value) => typeof value === 'string' && pattern.test(value));
}

export const hash = matching(/^[0-9a-f]{64}$/, 'must be a SHA-256 as 64 lower-case hex digits');
export const aesText = matching(AES_TEXT, 'must be an AES text (IV, colon, cipher text, in hex)');
export const sealed = matching(SEALED, 'must be sealed by ECIES, in hex');
export const publicKey = matching(PUBLIC_KEY, 'must be a compressed public key as "0x" and 66 hex digits');
export const signature = matching(SIGNATURE, 'must be a signature as "0x" and 130 hex digits');
export const base64 = check<string>(
  'must be base64 without a data-URL head',
  // Doesn't run a pattern over the whole text: every save of a draft sends files of several megabytes through here.
  (value) => typeof value === 'string' && value.length % 4 === 0 && !value.startsWith('data:'),
);

const ISO = /^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\.\d{3}Z$/;
/**
 * The pattern alone would accept month 13. `Date.parse` gives NaN for it.
 */
export const iso = check<string>(
  'must be a date-time in UTC with milliseconds',
  (value) => typeof value === 'string' && ISO.test(value) && !Number.isNaN(Date.parse(value)),
);

/**
 * `const T` keeps the literal types, so `oneOf('a', 'b')` reads as `'a' | 'b'` and not as
 * `string`.
 */
export function oneOf<const T extends string | number | boolean | null>(...values: T[]): Check<T> {
  return check(`must be one of ${values.map((value) => JSON.stringify(value)).join(', ')}`, (value) =>
    values.includes(value as T),
  );
}

/**
 * Lets a field be absent, but not null. For both, combine it with `nullable`.
 */
export function optional<T>(inner: Check<T>): Check<T | undefined> {
  return (value, name, faults) => (value === undefined ? undefined : inner(value, name, faults));
}

export function nullable<T>(inner: Check<T>): Check<T | null> {
  return (value, name, faults) => (value === null ? null : inner(value, name, faults));
}

/**
 * The faults of the first check go to a list of their own and are dropped. If both checks fail,
 * the answer names the problem of the second: `either(text, int)` says "must be a whole number"
 * for `true`.
 */
export function either<A, B>(first: Check<A>, second: Check<B>): Check<A | B> {
  return (value, name, faults) => {
    const misses: string[] = [];
    const read = first(value, name, misses);
    return misses.length === 0 ? read : second(value, name, faults);
  };
}

export function list<T>(inner: Check<T>): Check<T[]> {
  return (value, name, faults) => {
    if (value === undefined) return fault(faults, name, 'is required');
    if (!Array.isArray(value)) return fault(faults, name, 'must be a list');
    // The index becomes part of the name, so a fault deep in a body reads like `files[1].name must
    // be text`.
    return value.map((entry, index) => inner(entry, `${name}[${index}]`, faults));
  };
}

/**
 * Refuses unknown fields too. With the shape `{ to: text, id: text }`, the body `{ "to": 5, "cc":
 * 1 }` gives three faults: `to must be text`, `id is required` and `cc is not a known field`.
 */
export function record<S extends Shape>(shape: S): Check<Read<S>> {
  return (value, name, faults) => {
    if (value === undefined) return fault(faults, name, 'is required');
    if (typeof value !== 'object' || value === null || Array.isArray(value)) {
      return fault(faults, name || 'body', 'must be a record');
    }
    // A map finds only the record's own fields. A plain object would also find inherited names
    // such as `constructor`.
    const given = new Map(Object.entries(value));
    const path = (key: string) => (name ? `${name}.${key}` : key);
    const read: Record<string, unknown> = {};
    for (const [key, inner] of Object.entries(shape)) {
      const entry = inner(given.get(key), path(key), faults);
      // An absent optional field gets no key at all, so `'size' in body` tells whether it was
      // sent.
      if (entry !== undefined) read[key] = entry;
      // What remains in the map after the loop are the unknown fields.
      given.delete(key);
    }
    for (const key of given.keys()) fault(faults, path(key), 'is not a known field');
    return read as Read<S>;
  };
}

export function readRecord<S extends Shape>(value: unknown, shape: S): Read<S> {
  const faults: string[] = [];
  const read = record(shape)(value, '', faults);
  if (faults.length > 0) refuseFields(faults);
  return read;
}

/** Reads the request's body and checks its shape. A missing body counts as an empty record. */
export async function readBody<S extends Shape>(c: Context, shape: S): Promise<Read<S>> {
  const raw = await c.req.text();
  if (raw === '') return readRecord({}, shape);
  // Comes after the test for an empty body, so a request without a body needs no content type.
  if (!/^application\/json\b/i.test(c.req.header('content-type') ?? '')) {
    refuseFields(['body must be sent as application/json']);
  }
  let value: unknown;
  try {
    value = JSON.parse(raw);
  } catch {
    refuseFields(['body must be JSON']);
  }
  return readRecord(value, shape);
}

/** For requests without a body: refuses any field. */
export async function expectNoBody(c: Context): Promise<void> {
  await readBody(c, {});
}

/**
 * Query values arrive as text, so `int`, `num` and `bool` would refuse them. Shapes for queries
 * need checks that accept text.
 */
export function readQuery<S extends Shape>(c: Context, shape: S): Read<S> {
  return readRecord(c.req.query(), shape);
}

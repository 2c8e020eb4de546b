/**
 * Reads a value from outside the application. Returns it with the declared type, or undefined where it can't be read. A
 * valid value is returned itself, not copied: lists hold thousands of records.
 */
export type Reader<Value> = (value: unknown) => Value | undefined;

export const text: Reader<string> = (value) => {
  if (typeof value === 'string') return value;
  return typeof value === 'number' || typeof value === 'boolean' ? String(value) : undefined;
};

export const number: Reader<number> = (value) => {
  const read = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof read === 'number' && Number.isFinite(read) ? read : undefined;
};

const FLAGS = new Map<unknown, boolean>([
  ...([1, '1', 'true'].map((yes) => [yes, true]) as [unknown, boolean][]),
  ...([0, '0', 'false'].map((no) => [no, false]) as [unknown, boolean][]),
]);

export const flag: Reader<boolean> = (value) => (typeof value === 'boolean' ? value : FLAGS.get(value));

/** A date as text. A number counts as milliseconds. */
export const time: Reader<string> = (value) => {
  if (typeof value !== 'number') return text(value);
  const date = new Date(value);
  return Number.isNaN(date.getTime()) ? undefined : date.toISOString();
};

/** One of several known words. Unknown words are kept, because a newer service may have more. */
export const word = <Word extends string>(): Reader<Word> => text as Reader<Word>;

/** For `transformResponse`: the request fails when its answer can't be read. */
export const mustRead =
  <Value>(read: Reader<Value>) =>
  (answer: unknown): Value => {
    const value = read(answer);
    if (value === undefined) throw new TypeError('[Mail] The service sent something that can not be read');
    return value;
  };

/** Whether a stored value can be used without repair. A damaged one is fetched again instead. */
export const isIntact =
  <Value>(read: Reader<Value>) =>
  (stored: unknown): stored is Value =>
    stored !== undefined && read(stored) === stored;

/** Uses `fallback` for a value that can't be read. */
export const or =
  <Value>(read: Reader<Value>, fallback: Value): Reader<Value> =>
  (value) =>
    read(value) ?? fallback;

/** Items that can't be read are left out. */
export const listOf =
  <Value>(read: Reader<Value>): Reader<Value[]> =>
  (value) => {
    if (!Array.isArray(value)) return undefined;
    let copy: Value[] | undefined;
    for (let index = 0; index < value.length; index++) {
      const item = read(value[index]);
      if (!copy && item !== undefined && item === value[index]) continue;
      copy ??= value.slice(0, index);
      if (item !== undefined) copy.push(item);
    }
    return copy ?? value;
  };

/** Undefined as soon as one item can't be read. */
export const allOf = <Value>(read: Reader<Value>): Reader<Value[]> => {
  const readList = listOf(read);
  return (value) => {
    const items = readList(value);
    return items?.length === (value as unknown[] | undefined)?.length ? items : undefined;
  };
};

type Fields<Value> = { [Name in keyof Value]-?: Reader<NonNullable<Value[Name]>> };

/** Undefined when one of the `needed` fields can't be read. Fields that aren't described stay as they are. */
export function record<Value extends object>(
  fields: Fields<Value>,
  needed: readonly (keyof Value & string)[] = [],
): Reader<Value> {
  const names = Object.keys(fields);
  const readers = Object.values<Reader<unknown>>(fields);
  return (value) => {
    if (typeof value !== 'object' || value === null) return undefined;
    const held = value as Record<string, unknown>;
    let copy: Record<string, unknown> | undefined;
    for (let index = 0; index < names.length; index++) {
      const name = names[index]!;
      const before = held[name];
      const after = readers[index]!(before);
      if (after === before) continue;
      copy ??= { ...held };
      if (after === undefined) delete copy[name];
      else copy[name] = after;
    }
    const result = copy ?? held;
    return needed.some((name) => result[name] === undefined) ? undefined : (result as Value);
  };
}

/**
 * What the phone's engine knows of newer JavaScript. It has no `toSorted`, which stands beside these in TypeScript's own
 * library.
 */
interface ReadonlyArray<T> {
  findLast<Found extends T>(
    isWanted: (item: T, index: number, list: readonly T[]) => item is Found,
  ): Found | undefined;
  findLast(isWanted: (item: T, index: number, list: readonly T[]) => unknown): T | undefined;
  findLastIndex(isWanted: (item: T, index: number, list: readonly T[]) => unknown): number;
  toReversed(): T[];
  toSpliced(start: number, deleted?: number, ...added: T[]): T[];
  with(index: number, item: T): T[];
}

interface Array<T> {
  findLast<Found extends T>(
    isWanted: (item: T, index: number, list: T[]) => item is Found,
  ): Found | undefined;
  findLast(isWanted: (item: T, index: number, list: T[]) => unknown): T | undefined;
  findLastIndex(isWanted: (item: T, index: number, list: T[]) => unknown): number;
  toReversed(): T[];
  toSpliced(start: number, deleted?: number, ...added: T[]): T[];
  with(index: number, item: T): T[];
}

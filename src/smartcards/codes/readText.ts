import { foldCase } from '../wordSearch';
import { OTHER_CODES, SIGN_IN_WORDS } from './vocabulary';

export interface ReadText {
  original: string;
  folded: string;
  /** Without the names of codes that sign nobody in, every character in its place. */
  meant: string;
  /** Where those names end. */
  otherEnds: number[];
  /** Asked of many places, found out once. */
  speaksOfSigningIn: () => boolean;
}

export function readText(original: string): ReadText {
  const folded = foldCase(original);
  const otherEnds: number[] = [];
  let meant = '';
  let done = 0;
  for (let name = OTHER_CODES.find(folded); name; name = OTHER_CODES.find(folded, name.end)) {
    meant += folded.slice(done, name.start) + ' '.repeat(name.end - name.start);
    done = name.end;
    otherEnds.push(done);
  }
  let signsIn: boolean | undefined;
  return {
    original,
    folded,
    meant: meant + folded.slice(done),
    otherEnds,
    speaksOfSigningIn: () => {
      signsIn ??= SIGN_IN_WORDS.find(folded) !== null;
      return signsIn;
    },
  };
}

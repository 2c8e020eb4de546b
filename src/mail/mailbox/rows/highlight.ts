export interface TextPiece {
  text: string;
  isMatch: boolean;
}

/** Cuts a text at every occurrence of what was searched for, in any letter case and taken literally. */
export function splitAtMatches(text: string, searched: string | undefined): TextPiece[] {
  const wanted = searched?.trim();
  if (!wanted) return [{ text, isMatch: false }];
  const pattern = new RegExp(`(${wanted.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')})`, 'gi');
  return text
    .split(pattern)
    .map((piece, index) => ({ text: piece, isMatch: index % 2 === 1 }))
    .filter((piece) => piece.text !== '');
}

interface TextPiece {
  text: string;
  isMatch: boolean;
}

/**
 * Splits a text at each occurrence of the searched text. Letter case is ignored, and no character has a special
 * meaning.
 */
export function splitAtMatches(text: string, searched: string | undefined): TextPiece[] {
  const wanted = searched?.trim();
  if (!wanted) return [{ text, isMatch: false }];
  const pattern = new RegExp(`(${wanted.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&')})`, 'gi');
  return text
    .split(pattern)
    .map((piece, index) => ({ text: piece, isMatch: index % 2 === 1 }))
    .filter((piece) => piece.text !== '');
}

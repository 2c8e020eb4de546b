/** The number of characters of size 1 on a line of 300 points, if each is 0.6 wide. */
const CHARACTERS_AT_SIZE_ONE = 500;

function fits(text: string, fontSize: number, maxLines: number): boolean {
  const charactersPerLine = Math.floor(CHARACTERS_AT_SIZE_ONE / fontSize);
  return Math.ceil(text.length / charactersPerLine) <= maxLines;
}

/** The largest size at which the text fits into the lines, or the smallest allowed size if it fits at none. */
export function getFontSizeByLines(
  text: string | null | undefined,
  maxLines: number,
  minFontSize: number,
  maxFontSize: number,
): { fontSize: number; lineHeight: number } {
  let fontSize = maxFontSize;
  while (text && !fits(text, fontSize, maxLines)) {
    fontSize -= 1;
    if (fontSize <= minFontSize) {
      fontSize = minFontSize;
      break;
    }
  }
  return { fontSize, lineHeight: Math.round(fontSize * 1.5) };
}

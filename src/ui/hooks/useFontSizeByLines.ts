import { useMemo } from 'react';
import { getFontSizeByLines } from './fontSizeByLines';

/** Chooses the font size at which a text fits into a number of lines. */
export function useFontSizeByLines(
  text: string | null | undefined,
  maxLines: number,
  minFontSize = 15,
  maxFontSize = 34,
) {
  return useMemo(
    () => getFontSizeByLines(text, maxLines, minFontSize, maxFontSize),
    [text, maxLines, minFontSize, maxFontSize],
  );
}

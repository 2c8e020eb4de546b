import { useCallback, useLayoutEffect, useRef } from 'react';
import type { Text, TextProps } from 'react-native';

type FittingText = Pick<TextProps, 'adjustsFontSizeToFit' | 'minimumFontScale' | 'onLayout'> & {
  ref?: React.Ref<Text>;
};

interface FittingLine {
  fontSize: number;
  minimumFontScale: number;
}

const waiting = new Map<HTMLElement, FittingLine>();

const getWidth = (part: Element | Range) => part.getBoundingClientRect().width;

/** Also by a fraction of a pixel, which the rounded widths don't tell: it costs the last letters. */
function isCutOff(line: HTMLElement): boolean {
  if (line.scrollWidth !== line.clientWidth) return line.scrollWidth > line.clientWidth;
  const text = document.createRange();
  text.selectNodeContents(line);
  return getWidth(text) > getWidth(line);
}

/** How much of its size a line keeps. */
function findScale([line, { minimumFontScale }]: [HTMLElement, FittingLine]): number {
  if (!isCutOff(line)) return 1;
  return Math.max(minimumFontScale, (line.clientWidth - 1) / line.scrollWidth);
}

/** Lines beside each other share their room: one that gave way first would change what is left for the other. */
function fitWaitingLines(): void {
  const lines = [...waiting];
  waiting.clear();
  for (const [line, { fontSize }] of lines) line.style.fontSize = `${fontSize}px`;
  const scales = lines.map(findScale);
  for (const [place, [line, { fontSize }]] of lines.entries()) {
    line.style.fontSize = `${fontSize * scales[place]!}px`;
  }
}

/** Makes one line of text smaller until it fits, but no smaller than the given share of its size. */
export function useFittingText(fontSize: number, minimumFontScale: number): FittingText {
  const text = useRef<Text>(null);
  const fitSoon = useCallback(
    (askForTime: (use: () => void) => void) => {
      const line = text.current as unknown as HTMLElement | null;
      if (!line) return;
      if (waiting.size === 0) askForTime(fitWaitingLines);
      waiting.set(line, { fontSize, minimumFontScale });
    },
    [fontSize, minimumFontScale],
  );
  // The text may have changed with any drawing, and its room with any layout, of which each line hears by itself.
  useLayoutEffect(() => fitSoon(queueMicrotask));
  return { ref: text, onLayout: () => fitSoon(requestAnimationFrame) };
}

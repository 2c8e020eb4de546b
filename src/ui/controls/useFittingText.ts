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

/** The rounded widths don't show a difference of less than a pixel, but even that cuts off the last characters. */
function isCutOff(line: HTMLElement): boolean {
  if (line.scrollWidth !== line.clientWidth) return line.scrollWidth > line.clientWidth;
  const text = document.createRange();
  text.selectNodeContents(line);
  return getWidth(text) > getWidth(line);
}

/** The factor by which the line's text shrinks. */
function findScale([line, { minimumFontScale }]: [HTMLElement, FittingLine]): number {
  if (!isCutOff(line)) return 1;
  return Math.max(minimumFontScale, (line.clientWidth - 1) / line.scrollWidth);
}

/**
 * Measures all lines before it changes any: lines beside each other share their space, and one that shrank first would
 * leave more to the next.
 */
function fitWaitingLines(): void {
  const lines = [...waiting];
  waiting.clear();
  for (const [line, { fontSize }] of lines) line.style.fontSize = `${fontSize}px`;
  const scales = lines.map(findScale);
  for (const [place, [line, { fontSize }]] of lines.entries()) {
    line.style.fontSize = `${fontSize * scales[place]!}px`;
  }
}

/** Shrinks one line of text until it fits, but not below the given part of its size. */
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
  // Measures again after each rendering, which may have changed the text, and after each layout, which may have changed
  // its space.
  useLayoutEffect(() => fitSoon(queueMicrotask));
  return { ref: text, onLayout: () => fitSoon(requestAnimationFrame) };
}

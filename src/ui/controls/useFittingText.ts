import { useCallback, useLayoutEffect, useRef } from 'react';
import type { Text, TextProps } from 'react-native';

type FittingText = Pick<TextProps, 'adjustsFontSizeToFit' | 'minimumFontScale' | 'onLayout'> & {
  ref?: React.Ref<Text>;
};

/** Makes one line of text smaller until it fits, but no smaller than the given share of its size. */
export function useFittingText(fontSize: number, minimumFontScale: number): FittingText {
  const text = useRef<Text>(null);
  const fit = useCallback(() => {
    const line = text.current as unknown as HTMLElement | null;
    if (!line) return;
    line.style.fontSize = `${fontSize}px`;
    if (line.scrollWidth <= line.clientWidth) return;
    // Both widths are rounded: a fraction too much would cut off the last letters.
    const scale = Math.max(minimumFontScale, (line.clientWidth - 1) / line.scrollWidth);
    line.style.fontSize = `${fontSize * scale}px`;
  }, [fontSize, minimumFontScale]);
  // The text may have changed with any drawing, and its room with any layout.
  useLayoutEffect(fit);
  return { ref: text, onLayout: fit };
}

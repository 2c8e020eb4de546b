import { useEffect, useMemo, useRef, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import { type CSSTransitionProperties, cubicBezier } from 'react-native-reanimated';
import { watchKeyboard } from '@/platform/keyboardRoom';
import { useStableCallback } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { HEAD_AT_START, type HeadEvent, leavesEditor, reduceHead } from './foldingHead';

/** In a lower window, head and attachments would leave no line for the text. */
const LOWEST_WITH_HEAD = 560;
/** Animates every style that changes when the head folds. */
const FOLDING: CSSTransitionProperties = {
  transitionProperty: ['backgroundColor', 'borderColor', 'opacity', 'marginTop', 'transform'],
  transitionDuration: 200,
  transitionTimingFunction: cubicBezier(0.5, 1, 0.89, 1),
};

/** Folds the letter's head away while its text is being typed. */
export function useFoldingHead(blurEditor: () => void) {
  const { colors } = useTheme();
  const headHeight = useRef(0);
  // Keyboard and editor report several events before the next render, so the current state is kept in a ref.
  const state = useRef(HEAD_AT_START);
  /** How far the text moves up over the folded head; undefined while the head is open. */
  const [foldedHeight, setFoldedHeight] = useState<number>();
  const isCollapsed = foldedHeight !== undefined;

  const tell = useStableCallback((event: HeadEvent) => {
    const before = state.current;
    state.current = reduceHead(before, event);
    setFoldedHeight(state.current.isCollapsed ? headHeight.current : undefined);
    if (leavesEditor(before, state.current)) blurEditor();
  });

  useEffect(
    () => watchKeyboard({ onShow: () => tell('keyboardShown'), onHide: () => tell('keyboardHidden') }),
    [tell],
  );

  // A low window has no more room than one with an open keyboard, and is treated as such.
  const isLow = useWindowDimensions().height < LOWEST_WITH_HEAD;
  const wasLow = useRef(false);
  useEffect(() => {
    if (isLow !== wasLow.current) tell(isLow ? 'keyboardShown' : 'keyboardHidden');
    wasLow.current = isLow;
  }, [isLow, tell]);

  const { bgApp, bgSurface, borderDividerStroke } = colors;
  return {
    tell,
    isCollapsed,
    backgroundStyle: [{ backgroundColor: isCollapsed ? bgSurface : bgApp }, FOLDING],
    /** The line between the title and the text below it. */
    dividerStyle: useMemo(
      () => [{ borderColor: isCollapsed ? borderDividerStroke : 'transparent' }, FOLDING],
      [isCollapsed, borderDividerStroke],
    ),
    headStyle: [
      {
        opacity: isCollapsed ? 0 : 1,
        marginTop: -(foldedHeight ?? 0),
        transform: [{ translateY: 0.4 * (foldedHeight ?? 0) }],
      },
      FOLDING,
    ],
    onHeadLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      if (layout.height > 0) headHeight.current = layout.height;
    },
  };
}

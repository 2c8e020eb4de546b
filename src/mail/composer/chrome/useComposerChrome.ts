import { useEffect, useMemo, useRef, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import { type CSSTransitionProperties, cubicBezier } from 'react-native-reanimated';
import { watchKeyboard } from '@/platform/keyboardRoom';
import { useStableCallback } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { CHROME_AT_START, type ChromeEvent, leavesEditor, reduceChrome } from './chromeState';

/** Below this, head and files leave the text no line. */
const LOWEST_WITH_HEAD = 560;
/** For all that changes when the head folds. */
const FOLDING: CSSTransitionProperties = {
  transitionProperty: ['backgroundColor', 'borderColor', 'opacity', 'marginTop', 'transform'],
  transitionDuration: 200,
  transitionTimingFunction: cubicBezier(0.5, 1, 0.89, 1),
};

/** Folds the letter's head away while its text is being typed. */
export function useComposerChrome(blurEditor: () => void) {
  const { colors } = useTheme();
  const headHeight = useRef(0);
  // Keyboard and editor report in bursts: each report builds on the one before, not on the last picture.
  const state = useRef(CHROME_AT_START);
  /** How far the text comes up over the head; none while that shows. */
  const [foldedHeight, setFoldedHeight] = useState<number>();
  const isCollapsed = foldedHeight !== undefined;

  const tell = useStableCallback((event: ChromeEvent) => {
    const before = state.current;
    state.current = reduceChrome(before, event);
    setFoldedHeight(state.current.isCollapsed ? headHeight.current : undefined);
    if (leavesEditor(before, state.current)) blurEditor();
  });

  useEffect(
    () => watchKeyboard({ onShow: () => tell('keyboardShown'), onHide: () => tell('keyboardHidden') }),
    [tell],
  );

  // A low window has no more room than one with a keyboard in it.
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
    /** Parts the title from the text that comes up to it. */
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

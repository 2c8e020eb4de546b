import { useEffect, useRef, useState } from 'react';
import { type LayoutChangeEvent, useWindowDimensions } from 'react-native';
import { KeyboardEvents } from 'react-native-keyboard-controller';
import {
  Easing,
  interpolateColor,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useStableCallback } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { CHROME_AT_START, type ChromeEvent, leavesEditor, reduceChrome } from './chromeState';

/** Below this, head and files leave the text no line. */
const LOWEST_WITH_HEAD = 560;
const FOLDING = { duration: 200, easing: Easing.out(Easing.quad) };

/** Folds the letter's head away while its text is being typed. */
export function useComposerChrome(blurEditor: () => void) {
  const { colors } = useTheme();
  const progress = useSharedValue(0);
  const height = useSharedValue(0);
  // Keyboard and editor report in bursts: each report builds on the one before, not on the last picture.
  const state = useRef(CHROME_AT_START);
  const [isCollapsed, setCollapsed] = useState(false);

  const tell = useStableCallback((event: ChromeEvent) => {
    const before = state.current;
    state.current = reduceChrome(before, event);
    const { isCollapsed: next } = state.current;
    if (next !== before.isCollapsed) {
      progress.value = withTiming(next ? 1 : 0, FOLDING);
      setCollapsed(next);
    }
    if (leavesEditor(before, state.current)) blurEditor();
  });

  useEffect(() => {
    const shown = KeyboardEvents.addListener('keyboardDidShow', () => tell('keyboardShown'));
    const hidden = KeyboardEvents.addListener('keyboardDidHide', () => tell('keyboardHidden'));
    return () => {
      shown.remove();
      hidden.remove();
    };
  }, [tell]);

  // A low window has no more room than one with a keyboard in it.
  const isLow = useWindowDimensions().height < LOWEST_WITH_HEAD;
  const wasLow = useRef(false);
  useEffect(() => {
    if (isLow !== wasLow.current) tell(isLow ? 'keyboardShown' : 'keyboardHidden');
    wasLow.current = isLow;
  }, [isLow, tell]);

  const { bgApp, bgSurface, borderDividerStroke } = colors;
  const backgroundStyle = useAnimatedStyle(() => ({
    backgroundColor: interpolateColor(progress.value, [0, 1], [bgApp, bgSurface]),
  }));
  /** Parts the title from the text that comes up to it. */
  const dividerStyle = useAnimatedStyle(() => ({
    borderColor: interpolateColor(progress.value, [0, 1], ['transparent', borderDividerStroke]),
  }));
  const headStyle = useAnimatedStyle(() => ({
    opacity: 1 - progress.value,
    marginTop: -height.value * progress.value,
    transform: [{ translateY: 0.4 * height.value * progress.value }],
  }));

  return {
    tell,
    isCollapsed,
    backgroundStyle,
    dividerStyle,
    headStyle,
    onHeadLayout: ({ nativeEvent: { layout } }: LayoutChangeEvent) => {
      if (layout.height > 0) height.value = layout.height;
    },
  };
}

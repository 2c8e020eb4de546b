/*
 * Draws a blurred backdrop and, over it, the row that fits the moment: mail buttons, buttons for
 * the selected messages, or the search field. A shared progress value runs from 0 (buttons) to 1
 * (search) and drives the opacity and shift of both rows, while useMorphRows decides which of them
 * are mounted. Two effects hand the focus back to the buttons when search or selection ends.
 */
import { useEffect, useRef } from 'react';
import { Platform, StyleSheet, View, type ViewStyle } from 'react-native';
import Animated, { Extrapolation, interpolate, useAnimatedStyle } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { moveFocus } from '@/platform/keyboardFocus';
import { KeyboardFooter, shieldTaps } from '@/ui/controls';
import { EdgeBlur } from '@/ui/edgeFade';
import { EDGE_BLUR_INTENSITY, EDGE_BLUR_START_OFFSET } from '@/ui/glass';
import { useTheme } from '@/ui/theme';
import type { ListActions } from '../actions/listActions';
import type { EmailListItem } from '../rows/emailListItem';
import type { SearchMode } from '../search/useSearchMode';
import { useSearchMorphProgress } from '../search/useSearchMorph';
import { MailButtons } from './MailButtons';
import { SearchField } from './SearchField';
import { SelectionButtons } from './SelectionButtons';
import { CONTROL_GAP, CONTROL_HEIGHT, getAndroidToolbarGeometry } from './toolbarGeometry';
import { useMorphRows } from './useMorphRows';

/**
 * The clearance of the navigation bar is added to this: with a clearance of 48 the backdrop is 152
 * high.
 */
const BACKDROP_HEIGHT = 104;
const GAP_ABOVE_KEYBOARD = 14;

interface BottomToolbarProps {
  selected: readonly EmailListItem[];
  actions: ListActions;
  searchMode: SearchMode;
}

/** Floats over the bottom of the mail list. */
export function BottomToolbar({ selected, actions, searchMode }: BottomToolbarProps) {
  const { isSearchMode } = searchMode;
  const { colors } = useTheme();
  const { navBarClearance, navGap } = getAndroidToolbarGeometry(useSafeAreaInsets().bottom);
  // With no bottom inset the gap is 24. Where the clearance equals the inset it shrinks to 5, so a
  // clearance of 48 puts the row 53 above the edge.
  const bottom = navBarClearance + navGap;
  const morph = useSearchMorphProgress();
  const rows = useMorphRows(isSearchMode);
  const buttons = useRef<View>(null);
  useEffect(() => {
    // This is the cleanup, so it runs when search mode ends, not when it begins. The render that
    // ends it has already made useMorphRows mount the buttons again, so the ref is set by then.
    if (isSearchMode) return () => moveFocus(buttons.current);
  }, [isSearchMode]);
  const isSelecting = selected.length > 0;
  // Depends on a yes or no, not on the array: going from three selected rows to two leaves the
  // effect alone, and its cleanup runs once none is left or the toolbar unmounts.
  useEffect(() => {
    if (!isSelecting) return;
    return () => {
      // "Compose" appears in place of "Trash".
      shieldTaps();
      moveFocus(buttons.current, 'whenFree');
    };
  }, [isSelecting]);

  const buttonsLook = useAnimatedStyle(() => ({
    opacity: interpolate(morph.value, [0, 0.4], [1, 0], Extrapolation.CLAMP),
    transform: [{ translateY: 6 * morph.value }],
  }));
  // The two fades overlap. At 0.2 the buttons have an opacity of 0.5 and the field about 0.08; at
  // 0.4 the buttons are gone and the field is at about 0.38.
  const searchLook = useAnimatedStyle(() => ({
    opacity: interpolate(morph.value, [0.15, 0.8], [0, 1], Extrapolation.CLAMP),
    transform: [{ translateY: 12 * (1 - morph.value) }],
  }));

  return (
    <>
      <View style={[styles.backdrop, { height: BACKDROP_HEIGHT + navBarClearance }]}>
        <EdgeBlur
          edge="bottom"
          intensity={EDGE_BLUR_INTENSITY}
          startOffset={EDGE_BLUR_START_OFFSET}
          fallbackColor={colors.bgSurface}
        />
      </View>
      {rows.buttons && (
        <Animated.View
          ref={buttons}
          accessibilityRole="toolbar"
          style={[
            styles.row,
            styles.buttons,
            { bottom },
            isSearchMode ? styles.leaving : touchable,
            buttonsLook,
          ]}
        >
          {isSelecting ? (
            <SelectionButtons selected={selected} actions={actions} />
          ) : (
            <MailButtons onSearchPress={searchMode.open} />
          )}
        </Animated.View>
      )}
      {rows.search && (
        <KeyboardFooter
          offset={{ opened: bottom - GAP_ABOVE_KEYBOARD }}
          style={[styles.row, styles.passing, { bottom }]}
        >
          <Animated.View
            accessibilityRole="search"
            style={[styles.search, !isSearchMode && styles.leaving, searchLook]}
          >
            <SearchField searchMode={searchMode} />
          </Animated.View>
        </KeyboardFooter>
      )}
    </>
  );
}

/**
 * Touches between the buttons reach the list. Not in a browser: react-native-web doesn't translate "box-none" for an
 * animated view.
 */
const touchable = Platform.select<ViewStyle>({ web: {}, default: { pointerEvents: 'box-none' } });

/**
 * Both rows take the same absolute place, so they cross-fade on one spot while both are mounted.
 */
const styles = StyleSheet.create({
  // Drawn above the list, though it comes before it in the page.
  backdrop: { position: 'absolute', left: 0, right: 0, bottom: 0, zIndex: 1, pointerEvents: 'none' },
  row: {
    position: 'absolute',
    left: 16,
    right: 16,
    zIndex: 1,
    height: CONTROL_HEIGHT,
  },
  passing: { pointerEvents: 'box-none' },
  buttons: { flexDirection: 'row', justifyContent: 'space-between' },
  search: { flex: 1, flexDirection: 'row', gap: CONTROL_GAP },
  // Exists only during the animation to the other row of buttons.
  leaving: { pointerEvents: 'none' },
});

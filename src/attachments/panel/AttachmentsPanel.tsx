/*
 * Draws the attachment list that unfolds from the pill and folds back into it. `usePanelFold`
 * supplies the progress and height that drive the frame's transform, and keeps the panel mounted
 * after `open` turns false until the closing is over. The rows report the start and end of a
 * removal back to it. Closing is requested through `onClose`, by the header's button, a press
 * outside or the dialog, and the parent answers by changing `open`.
 */
import { Pressable, ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import Animated, {
  Extrapolation,
  interpolate,
  type SharedValue,
  useAnimatedStyle,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { shieldTaps, Touchable } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { Icon } from '@/ui/icons';
import { Layer, useDialog, useIsCovered } from '@/ui/layers';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { GlassSurface } from '../GlassSurface';
import { PanelRow } from './PanelRow';
import { PanelLoadingRow, PanelSectionRow } from './PanelSectionRow';
import {
  ATTACHMENTS_PILL_HEIGHT,
  getFold,
  getListLimit,
  getPanelBottom,
  HEADER_HEIGHT,
  LIST_END,
  type PillPlace,
  ROWS_BEFORE_SCROLLING,
  SIDE_MARGIN,
  SPACE_ABOVE_HEADER,
  SPACE_BELOW_LIST,
} from './panelMeasures';
import { type AttachmentsPanelAction, type AttachmentsPanelItem, isFile } from './types';
import { usePanelFold } from './usePanelFold';

interface AttachmentsPanelProps {
  open: boolean;
  items: readonly AttachmentsPanelItem[];
  /**
   * Its `kind` goes to each file row, and its `onPress` is called through a stable callback.
   */
  action: AttachmentsPanelAction;
  /** Called when the user wants to close the panel. */
  onClose: () => void;
  /** The distance of the pill from the bottom of the container, which is as wide as the window. */
  bottom: number;
  /**
   * A shared value, so the pill can move without a new render of the panel.
   */
  pill: SharedValue<PillPlace>;
  /** Without this handler files can't be pressed. */
  onItemPress?: (id: string) => void;
  onSectionPress?: (id: string) => void;
  /** Called when the panel has completely closed. */
  onClosed?: () => void;
}

/** The list of attachments that opens from the pill. */
export function AttachmentsPanel({
  open,
  items,
  action,
  onClose,
  bottom,
  pill,
  onItemPress,
  onSectionPress,
  onClosed,
}: AttachmentsPanelProps) {
  const { width: windowWidth, height: windowHeight } = useWindowDimensions();
  const topInset = useSafeAreaInsets().top;
  const isCovered = useIsCovered();
  const fold = usePanelFold(open, onClosed);
  const { progress, height } = fold;
  // Turns false as soon as closing begins, although the panel is still mounted and visible then.
  // Another layer on top also makes the dialog inactive.
  const isActive = fold.isMounted && open && !isCovered;
  const dialog = useDialog({ isActive, onRequestClose: onClose, isInScreen: true });

  const frameStyle = useAnimatedStyle(() => {
    // The frame is never lower than the pill, even while the measured height is smaller.
    const frameHeight = Math.max(ATTACHMENTS_PILL_HEIGHT, height.value);
    const place = { windowWidth, height: frameHeight, bottom, ...pill.value };
    const { x, y, scaleX, scaleY } = getFold(progress.value, place);
    return {
      height: frameHeight,
      transform: [{ translateX: x }, { translateY: y }, { scaleX }, { scaleY }],
    };
  });
  // The content appears in the middle of the unfolding: invisible up to a progress of 0.4, half
  // visible at 0.65 and opaque from 0.9. Clamping keeps the opacity between 0 and 1 if the
  // progress goes beyond these points.
  const contentStyle = useAnimatedStyle(() => ({
    opacity: interpolate(progress.value, [0.4, 0.9], [0, 1], Extrapolation.CLAMP),
  }));

  // Headings and loading rows are left out, so the header's count is the number of files.
  const files = items.filter(isFile);
  const beginRemoval = useStableCallback((id: string) => {
    // Another file moves to the place of the removed one, and must not get the second tap.
    shieldTaps();
    // The number of rows is passed on when the list holds nothing but files. Five files give 5,
    // but five files under one heading give undefined.
    fold.beginRemoval(id, files.length === items.length ? items.length : undefined);
  });
  const act = useStableCallback(action.onPress);
  // Must stay below all hooks, because React needs the same hooks in the same order at each
  // render.
  if (!fold.isMounted) return null;

  // Counts all rows, including headings and loading rows, unlike the number in the header.
  const isScrolling = items.length > ROWS_BEFORE_SCROLLING;
  // Both the frame and the content get this width. The content is positioned absolutely without a
  // bottom edge, so `fold.measure` sees the height that its rows need and not the animated height
  // of the frame.
  const width = windowWidth - 2 * SIDE_MARGIN;
  // The area for presses outside exists while `open` is true, so during the closing animation it
  // no longer takes touches. It reaches one window height beyond the layer at the top and bottom,
  // because the layer may be smaller than the window. The frame comes after it and therefore lies
  // on top.
  return (
    <Layer dialog={dialog} isCovered={!open} aria-label="Attachments" style={styles.layer}>
      {open && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel="Close attachments"
          tabIndex={-1}
          onPress={onClose}
          style={[styles.outside, { top: -windowHeight, bottom: -windowHeight }]}
        />
      )}
      <Animated.View style={[styles.frame, { width, bottom: getPanelBottom(bottom) }, frameStyle]}>
        <GlassSurface cornerRadius={28} isVisible={open} style={StyleSheet.absoluteFill}>
          <Animated.View onLayout={fold.measure} style={[styles.content, { width }, contentStyle]}>
            <PanelHeader count={files.length} onClose={onClose} />
            <ScrollView
              scrollEnabled={isScrolling}
              showsVerticalScrollIndicator={isScrolling}
              style={[styles.list, { maxHeight: getListLimit(bottom, windowHeight, topInset) }]}
              contentContainerStyle={styles.rows}
            >
              {items.map((item, place) => {
                // The checks for "loading" and "section" narrow the type, so that what remains
                // below is a file.
                if (item.kind === 'loading') return <PanelLoadingRow key={item.id} />;
                if (item.kind === 'section') {
                  return (
                    <PanelSectionRow
                      key={item.id}
                      item={item}
                      isFirst={place === 0}
                      onPress={onSectionPress}
                    />
                  );
                }
                // The key must be the item's own id and not its place. Otherwise, when a file is
                // removed, the next one would take over the state of the removed row.
                return (
                  <PanelRow
                    key={item.id}
                    item={item}
                    actionKind={action.kind}
                    onAction={act}
                    onItemPress={onItemPress}
                    onRemoveStart={beginRemoval}
                    onRemoveEnd={fold.endRemoval}
                  />
                );
              })}
            </ScrollView>
          </Animated.View>
        </GlassSurface>
      </Animated.View>
    </Layer>
  );
}

function PanelHeader({ count, onClose }: { count: number; onClose: () => void }) {
  const { colors } = useTheme();
  return (
    <View style={styles.header}>
      <Typography accessibilityRole="header" weight="600" style={styles.title}>
        Attachments
      </Typography>
      <Typography color={colors.textTertiary} style={styles.count}>
        {count}
      </Typography>
      <Touchable
        accessibilityLabel="Close attachments"
        hitSlop={10}
        onPress={onClose}
        style={[styles.close, { backgroundColor: colors.bgSurfaceHovered }]}
      >
        <Icon name="close" size={14} color={colors.textPrimary} />
      </Touchable>
    </View>
  );
}

/**
 * With "box-none" the layer itself takes no touches, but its children do. What lies beneath stays
 * usable wherever no child covers it. The list doesn't grow, so a short one takes the height of
 * its rows and a long one stops at its `maxHeight`.
 */
const styles = StyleSheet.create({
  // Above the elevation of the buttons below, which Android would otherwise draw on top.
  layer: { ...StyleSheet.absoluteFill, elevation: 10, pointerEvents: 'box-none' },
  outside: { position: 'absolute', left: 0, right: 0, cursor: 'auto' },
  frame: { position: 'absolute', left: SIDE_MARGIN },
  content: {
    position: 'absolute',
    top: 0,
    left: 0,
    paddingTop: SPACE_ABOVE_HEADER,
    paddingBottom: SPACE_BELOW_LIST,
  },
  header: {
    height: HEADER_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 20,
  },
  title: { fontSize: 17, lineHeight: 22 },
  count: { fontSize: 15, lineHeight: 22 },
  close: {
    width: 30,
    height: 30,
    marginLeft: 'auto',
    borderRadius: 15,
    alignItems: 'center',
    justifyContent: 'center',
  },
  list: { flexGrow: 0 },
  rows: { paddingHorizontal: 8, paddingBottom: LIST_END },
});

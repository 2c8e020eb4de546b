/*
 * Draws one file of the panel and, if its button removes files, collapses the row before the file
 * is given up. A press sets a flag, reports the start and runs a shared value from 1 to 0, from
 * which the animated style derives height, opacity and scale. The caller's action runs only when
 * that has ended, so the list keeps the row until it has no height left. A download skips all this
 * and acts at once.
 */
import { memo, useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  Easing,
  Extrapolation,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { Touchable } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { AttachmentIcon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { PanelRowAction } from './PanelRowAction';
import { ROW_HEIGHT } from './panelMeasures';
import { Thumbnail } from './Thumbnail';
import type { AttachmentsPanelAction, PanelFile } from './types';

interface PanelRowProps {
  item: PanelFile;
  actionKind: AttachmentsPanelAction['kind'];
  onAction: (id: string) => void;
  onItemPress?: (id: string) => void;
  onRemoveStart: (id: string) => void;
  /**
   * May come twice for one removal, after the collapse and again from the cleanup on unmounting,
   * so the receiver must tolerate an id it has already dropped.
   */
  onRemoveEnd: (id: string) => void;
}

/**
 * The same duration and curve as RESIZE in usePanelFold, so that a row and the panel around it can
 * shrink in step.
 */
const COLLAPSE = { duration: 220, easing: Easing.bezier(0.2, 0, 0, 1) };

/** One file with the button that removes or saves it. */
export const PanelRow = memo(function PanelRow({
  item,
  actionKind,
  onAction,
  onItemPress,
  onRemoveStart,
  onRemoveEnd,
}: PanelRowProps) {
  const { colors } = useTheme();
  const { id, name, meta, metaTone, thumbnailUri, viewerTrigger } = item;
  const [hasNoPicture, setHasNoPicture] = useState(false);
  const size = useSharedValue(1);
  const isGoing = useRef(false);

  const finishRemoval = useStableCallback(() => {
    onAction(id);
    onRemoveEnd(id);
  });
  // If the row is unmounted during its removal, the panel must still be measured again.
  useEffect(() => () => void (isGoing.current && onRemoveEnd(id)), [id, onRemoveEnd]);
  const act = () => {
    if (actionKind !== 'remove') return onAction(id);
    // The flag is a ref and not state, so a second press is turned away at once, without waiting
    // for a render.
    if (isGoing.current) return;
    isGoing.current = true;
    onRemoveStart(id);
    size.value = withTiming(0, COLLAPSE, (hasFinished) => {
      // This callback runs on the UI thread, hence the scheduling. After a cancelled animation
      // hasFinished is false, and the file isn't removed.
      if (hasFinished) scheduleOnRN(finishRemoval);
    });
  };

  // At a size of 0.5 the row is 30 high, scaled to 0.96 and about 0.23 opaque. From 0.35 down it
  // is invisible while the height still closes.
  const collapse = useAnimatedStyle(() => ({
    height: ROW_HEIGHT * size.value,
    opacity: interpolate(size.value, [0.35, 1], [0, 1], Extrapolation.CLAMP),
    transform: [{ scale: 0.92 + 0.08 * size.value }],
  }));

  const content = (
    <>
      <View style={styles.icon}>
        {thumbnailUri && !hasNoPicture ? (
          <Thumbnail address={thumbnailUri} trigger={viewerTrigger} onError={() => setHasNoPicture(true)} />
        ) : (
          <AttachmentIcon fileName={name} variant="medium" width={32} height={35} />
        )}
      </View>
      <View style={styles.texts}>
        <Typography numberOfLines={1} ellipsizeMode="middle" style={styles.name}>
          {name || 'Attachment'}
        </Typography>
        {!!meta && (
          <Typography
            numberOfLines={1}
            color={metaTone === 'error' ? colors.statusErrorMessage : colors.textTertiary}
            style={styles.meta}
          >
            {meta}
          </Typography>
        )}
      </View>
    </>
  );
  return (
    <Animated.View style={[styles.row, collapse]}>
      {onItemPress ? (
        <Touchable accessibilityLabel={`Open ${name}`} onPress={() => onItemPress(id)} style={styles.main}>
          {content}
        </Touchable>
      ) : (
        <View accessible accessibilityLabel={name} style={styles.main}>
          {content}
        </View>
      )}
      <PanelRowAction item={item} kind={actionKind} onPress={act} />
    </Animated.View>
  );
});

/**
 * The main part keeps its full height while the row shrinks, so its content is clipped by the
 * row's hidden overflow and not squeezed.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', overflow: 'hidden' },
  main: {
    flex: 1,
    minWidth: 0,
    height: ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingLeft: 12,
    borderRadius: 16,
    outlineOffset: -2,
  },
  icon: { width: 36, height: 40, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1, minWidth: 0 },
  name: { fontSize: 15, lineHeight: 20 },
  meta: { fontSize: 13, lineHeight: 17 },
});

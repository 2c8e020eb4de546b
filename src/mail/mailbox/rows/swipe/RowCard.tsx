import { createContext, memo, type ReactElement, use, useMemo } from 'react';
import { StyleSheet, type ViewProps } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';
import Animated, { interpolateColor, useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/ui/theme';
import type { SwipeSides } from './swipeSides';
import type { RowMotion } from './useSwipeGestures';

const CARD_RADIUS = 26;
/** Of the way to the open row, after which the card has its full shape. */
const SHAPED_AT = 0.35;

/** What lies on the card. It changes with every message that the cell shows, and the card does not. */
export const CardContent = createContext<ReactElement | null>(null);

const Content = () => use(CardContent);

interface RowCardProps {
  gesture: PanGesture;
  /** Absent until somebody touches the row: only then it needs the look of a card. */
  motion: RowMotion | undefined;
  sides: SwipeSides;
  contextClick: ViewProps;
  isSelected: boolean;
}

/** Slides aside under the finger, and takes the shape of a card on the way. */
export const RowCard = memo(function RowCard(props: RowCardProps) {
  const { gesture, motion, sides, contextClick, isSelected } = props;
  const { colors } = useTheme();
  const moving = useMemo(
    () => motion && { borderRadius: motion.cornerRadius, transform: [{ translateX: motion.translateX }] },
    [motion],
  );
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <Animated.View
        {...contextClick}
        style={[
          { backgroundColor: isSelected ? colors.bgSurfaceHovered : colors.bgSurface },
          motion && styles.clipped,
          moving,
        ]}
      >
        <Content />
        {motion && <CardEdge motion={motion} sides={sides} />}
      </Animated.View>
    </GestureDetector>
  );
});

interface CardEdgeProps {
  motion: RowMotion;
  sides: SwipeSides;
}

/** Rounds the card's corners, and draws the line around them. */
function CardEdge({ motion, sides }: CardEdgeProps) {
  const { translateX, cornerRadius } = motion;
  const { leftOpenWidth, rightOpenWidth } = sides;
  useAnimatedReaction(
    () => Math.abs(translateX.value) / (translateX.value >= 0 ? leftOpenWidth : rightOpenWidth),
    (way) => {
      cornerRadius.value = CARD_RADIUS * Math.min(1, way / SHAPED_AT);
    },
  );

  const { isDark } = useTheme();
  const solid = isDark ? 'rgba(255,255,255,0.16)' : 'rgba(0,0,0,0.14)';
  const transparent = isDark ? 'rgba(255,255,255,0)' : 'rgba(0,0,0,0)';
  const edge = useAnimatedStyle(() => ({
    borderRadius: cornerRadius.value,
    borderColor: interpolateColor(cornerRadius.value, [0, CARD_RADIUS], [transparent, solid]),
  }));
  return <Animated.View style={[styles.edge, edge]} />;
}

const styles = StyleSheet.create({
  clipped: { overflow: 'hidden' },
  edge: { ...StyleSheet.absoluteFill, borderWidth: StyleSheet.hairlineWidth, pointerEvents: 'none' },
});

import { createContext, memo, type ReactElement, use, useMemo } from 'react';
import { StyleSheet, type ViewProps } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';
import Animated, { interpolateColor, useAnimatedReaction, useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/ui/theme';
import type { RowSides } from './rowSides';
import type { RowMotion } from './useSwipeGestures';

const CARD_RADIUS = 26;
/** The card has its full shape after this part of the way to the open position. */
const SHAPED_AT = 0.35;

/** The content of the card. Passed as a context, so that a reused row draws only its new content and not the card. */
export const CardContent = createContext<ReactElement | null>(null);

const Content = () => use(CardContent);

interface RowCardProps {
  gesture: PanGesture;
  /** Absent until the user first touches the row. */
  motion: RowMotion | undefined;
  sides: RowSides;
  contextClick: ViewProps;
  isSelected: boolean;
}

/** The card that moves aside with the finger. Its corners become round on the way. */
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
  sides: RowSides;
}

/** Draws the card's round corners and the line around them. */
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

import { createContext, memo, type ReactElement, use } from 'react';
import { StyleSheet, type ViewProps } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';
import Animated, { interpolateColor, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useTheme } from '@/ui/theme';

const CARD_RADIUS = 26;
/** Of the way to the open row, after which the card has its full shape. */
const SHAPED_AT = 0.35;

/** What lies on the card. It changes with every message that the cell shows, and the card does not. */
export const CardContent = createContext<ReactElement | null>(null);

const Content = () => use(CardContent);

interface RowCardProps {
  gesture: PanGesture;
  translateX: SharedValue<number>;
  leftOpenWidth: number;
  rightOpenWidth: number;
  contextClick: ViewProps;
  isSelected: boolean;
  /** Only a row that somebody has touched needs the look of a card. */
  isTouched: boolean;
}

/** Slides aside under the finger, and takes the shape of a card on the way. */
export const RowCard = memo(function RowCard(props: RowCardProps) {
  const { gesture, contextClick, isSelected, isTouched, ...place } = props;
  const { translateX, leftOpenWidth, rightOpenWidth } = place;
  const { colors } = useTheme();
  const card = useAnimatedStyle(() => {
    const x = translateX.value;
    const way = Math.abs(x) / (x >= 0 ? leftOpenWidth : rightOpenWidth);
    return { borderRadius: CARD_RADIUS * Math.min(1, way / SHAPED_AT), transform: [{ translateX: x }] };
  }, [translateX, leftOpenWidth, rightOpenWidth]);
  return (
    <GestureDetector gesture={gesture} touchAction="pan-y">
      <Animated.View
        {...contextClick}
        style={[
          { backgroundColor: isSelected ? colors.bgSurfaceHovered : colors.bgSurface },
          isTouched && styles.clipped,
          card,
        ]}
      >
        <Content />
        {isTouched && <CardEdge {...place} />}
      </Animated.View>
    </GestureDetector>
  );
});

type CardEdgeProps = Pick<RowCardProps, 'translateX' | 'leftOpenWidth' | 'rightOpenWidth'>;

function CardEdge({ translateX, leftOpenWidth, rightOpenWidth }: CardEdgeProps) {
  const { isDark } = useTheme();
  const solid = isDark ? 'rgba(255,255,255,0.16)' : 'rgba(0,0,0,0.14)';
  const transparent = isDark ? 'rgba(255,255,255,0)' : 'rgba(0,0,0,0)';
  const edge = useAnimatedStyle(() => {
    const x = translateX.value;
    const way = Math.abs(x) / (x >= 0 ? leftOpenWidth : rightOpenWidth);
    const shape = Math.min(1, way / SHAPED_AT);
    return {
      borderRadius: CARD_RADIUS * shape,
      borderColor: interpolateColor(shape, [0, 1], [transparent, solid]),
    };
  }, [translateX, leftOpenWidth, rightOpenWidth, transparent, solid]);
  return <Animated.View style={[styles.edge, edge]} />;
}

const styles = StyleSheet.create({
  clipped: { overflow: 'hidden' },
  edge: { ...StyleSheet.absoluteFill, borderWidth: StyleSheet.hairlineWidth, pointerEvents: 'none' },
});

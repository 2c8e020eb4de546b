import { useEffect } from 'react';
import { ActivityIndicator } from 'react-native';
import Animated, {
  Easing,
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';
import { Glyph, type GlyphName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { ToastCard, ToastCloseButton, ToastMessage } from './ToastCard';

export type ProcessingToastIcon = 'voice-recorder' | 'text-to-voice' | 'spinner';

const TURN_MS = 1000;

function TurningPicture({ glyph }: { glyph: GlyphName }) {
  const turn = useSharedValue(0);
  useEffect(() => {
    turn.value = withRepeat(
      withTiming(360, { duration: TURN_MS, easing: Easing.linear, reduceMotion: ReduceMotion.Never }),
      -1,
      false,
      undefined,
      ReduceMotion.Never,
    );
  }, [turn]);
  const style = useAnimatedStyle(() => ({ transform: [{ rotate: `${turn.value}deg` }] }));
  return (
    <Animated.View style={style}>
      <Glyph name={glyph} size={20} />
    </Animated.View>
  );
}

interface ProcessingToastProps {
  message: string;
  iconType?: ProcessingToastIcon;
  onClose: () => void;
}

export function ProcessingToast({ message, iconType, onClose }: ProcessingToastProps) {
  const { colors } = useTheme();
  return (
    <ToastCard>
      {iconType === 'spinner' ? (
        <ActivityIndicator size="small" color={colors.iconPrimary} />
      ) : (
        <TurningPicture glyph={iconType === 'text-to-voice' ? 'loading-rays' : 'loading-ring'} />
      )}
      <ToastMessage>{message}</ToastMessage>
      <ToastCloseButton onPress={onClose} />
    </ToastCard>
  );
}

/*
 * Lays a bar with the close button and title at the top and the caller's buttons at the bottom,
 * both inside the safe area. The caller decides on visibility: one prop drives a shared opacity
 * for both bars and switches their touches. Focus that arrives while they are hidden is reported
 * back, so that the caller can show them. The text styles here are shared with the other viewers.
 */
import { type ReactNode, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, {
  ReduceMotion,
  useAnimatedStyle,
  useSharedValue,
  withTiming,
} from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Typography } from '@/ui/typography';
import { GlassSurface } from '../GlassSurface';
import { ViewerGlassButton } from './ViewerGlassButton';

/**
 * ReduceMotion.Never keeps this fade running even if the system asks for less motion.
 */
const FADE = { duration: 180, reduceMotion: ReduceMotion.Never };

interface ViewerChromeProps {
  isVisible: boolean;
  title: string;
  /** The position, such as the page number. */
  counter?: string;
  onClose: () => void;
  /** Called when the keyboard or a screen reader reaches a button while the buttons are hidden. */
  onFocus: () => void;
  /** The buttons at the bottom. */
  children?: ReactNode;
}

/** Title and buttons above a picture or document. While they are hidden, touches pass through. */
export function ViewerChrome({ isVisible, title, counter, onClose, onFocus, children }: ViewerChromeProps) {
  const insets = useSafeAreaInsets();
  // Starts at the current state, so the bars don't fade in when they are first mounted.
  const visibility = useSharedValue(isVisible ? 1 : 0);
  useEffect(() => {
    visibility.value = withTiming(isVisible ? 1 : 0, FADE);
  }, [isVisible, visibility]);
  const fade = useAnimatedStyle(() => ({ opacity: visibility.value }));
  // Opacity alone doesn't stop touches, so a hidden button could still be pressed. This switches
  // at once, while the opacity takes 180 ms to follow: a bar that is fading out no longer reacts.
  const touches = { pointerEvents: isVisible ? 'auto' : 'none' } as const;
  return (
    <View onFocus={() => !isVisible && onFocus()} style={styles.cover}>
      <Animated.View style={[styles.top, touches, { top: insets.top + 8 }, fade]}>
        <ViewerGlassButton label="Close" symbol="xmark" fallbackIcon="close" onPress={onClose} />
        <GlassSurface cornerRadius={24} forceColorScheme="dark" pointerEvents="none" style={styles.title}>
          <Typography
            accessibilityRole="header"
            weight="600"
            numberOfLines={1}
            ellipsizeMode="middle"
            align="center"
            style={viewerTexts.strong}
          >
            {title}
          </Typography>
          {counter && (
            <Typography aria-live="polite" style={styles.counter}>
              {counter}
            </Typography>
          )}
        </GlassSurface>
        <View style={styles.balance} />
      </Animated.View>
      <Animated.View style={[styles.bottom, touches, { bottom: insets.bottom + 12 }, fade]}>
        {children}
      </Animated.View>
    </View>
  );
}

/**
 * Also used by the image, the PDF viewer and the confirmation pill, so a change here shows in all
 * of them.
 */
export const viewerTexts = StyleSheet.create({
  strong: { fontSize: 15, lineHeight: 20, color: '#ffffff' },
  notice: { fontSize: 15, lineHeight: 20, textAlign: 'center', color: '#ffffff', opacity: 0.8 },
});

/**
 * `cover` spans the window but takes no touches itself ("box-none"), so the picture below can
 * still be dragged between the bars. `balance` is as wide as the close button at its default size
 * of 48, which keeps the title in the middle of the window. If that size changes, this width must
 * follow.
 */
const styles = StyleSheet.create({
  cover: { ...StyleSheet.absoluteFill, pointerEvents: 'box-none' },
  top: {
    position: 'absolute',
    left: 16,
    right: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  title: {
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: 16,
    paddingVertical: 4,
  },
  counter: { fontSize: 12, lineHeight: 16, color: 'rgba(255,255,255,0.65)' },
  balance: { width: 48, height: 48, pointerEvents: 'none' },
  bottom: {
    position: 'absolute',
    alignSelf: 'center',
    flexDirection: 'row',
    gap: 18,
  },
});

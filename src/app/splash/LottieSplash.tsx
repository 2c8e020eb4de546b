/*
 * Draws the starting animation over the whole application and fades it out. The decision when to
 * fade lies in `startSplash`: this component passes it the animation's length and the readiness,
 * and supplies the fade itself. The shared opacity carries the fade to the view.
 */
import { useEffect, useLayoutEffect, useRef } from 'react';
import { Dimensions, StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import darkAnimation from '@/assets/animations/splash-dark.json';
import lightAnimation from '@/assets/animations/splash-light.json';
import { deviceClock } from '@/platform/clock';
import { LottiePlayer } from '@/platform/lottie';
import { useStableCallback } from '@/ui/hooks/useStableCallback';
import { useTheme } from '@/ui/theme';
import { holdToasts } from '@/ui/toasts';
import { FADE_MS, getShownLength, type SplashTiming, startSplash } from './splashTiming';

const DARK_BACKGROUND = '#181818';

interface LottieSplashScreenProps {
  appReady: boolean;
  onFinish: () => void;
}

/** Covers the application with an animation while it starts. Touches reach the screens below. */
export function LottieSplashScreen({ appReady, onFinish }: LottieSplashScreenProps) {
  const { isDark, colors } = useTheme();
  const animation = isDark ? darkAnimation : lightAnimation;
  const length = getShownLength(animation, isDark);
  const opacity = useSharedValue(1);
  const fading = useAnimatedStyle(() => ({ opacity: opacity.value }));
  const timing = useRef<SplashTiming>(undefined);
  // The identity must stay the same. If `finish` changed, the effect below would start a new
  // splash, but `play` wouldn't run again for an unchanged length, and the new splash would never
  // fade.
  const finish = useStableCallback(onFinish);

  // Layout effects run before the passive effects below, so `timing.current` is set when `play`
  // and `setReady` are first called.
  useLayoutEffect(() => {
    const splash = startSplash({
      after: deviceClock.after,
      fadeOut: (onEnd) => {
        // The callback of `withTiming` runs on the UI thread, while `onEnd` changes state on the
        // JavaScript thread and must be scheduled there.
        opacity.value = withTiming(0, { duration: FADE_MS }, () => scheduleOnRN(onEnd));
      },
      onFinish: finish,
    });
    timing.current = splash;
    return splash.stop;
  }, [finish, opacity]);
  useLayoutEffect(holdToasts, []);
  // A change of the theme brings another length and so restarts the wait for the animation's end.
  useEffect(() => timing.current?.play(length), [length]);
  useEffect(() => timing.current?.setReady(appReady), [appReady]);

  // The size of the screen, not of the window, keeps the animation at full scale. The cover cuts
  // off what a smaller window can't show.
  const { width, height } = Dimensions.get('screen');
  return (
    <Animated.View
      aria-hidden
      testID="splash"
      style={[styles.cover, { backgroundColor: isDark ? DARK_BACKGROUND : colors.bgSurface }, fading]}
    >
      <LottiePlayer
        key={isDark ? 'dark' : 'light'}
        animation={animation}
        duration={length}
        width={width}
        height={height}
      />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    zIndex: 9999,
    elevation: 9999,
    // A small window shows the middle of the animation.
    alignItems: 'center',
    justifyContent: 'center',
    overflow: 'hidden',
    pointerEvents: 'none',
  },
});

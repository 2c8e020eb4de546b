import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { Easing, useAnimatedStyle, useSharedValue, withTiming } from 'react-native-reanimated';
import { scheduleOnRN } from 'react-native-worklets';
import { Picture } from '@/platform/picture';
import { useStableCallback } from '@/ui/hooks';
import { useFileAddress } from '../../useFileAddress';
import type { Frame } from './galleryMotion';

interface FlyingPictureProps {
  /** The path of the picture's file. */
  path: string;
  from: Frame;
  /** The end of the animation, which begins only when it is known. */
  to: Frame | undefined;
  fromRadius: number;
  toRadius: number;
  /** Called when the moving picture is visible. The thumbnail or page that it replaces can be hidden then. */
  onStart: () => void;
  onEnd: () => void;
}

export const FLIGHT = { duration: 280, easing: Easing.bezier(0.2, 0, 0, 1) };

/**
 * A picture that grows from its thumbnail, or shrinks back into it. The thumbnail shows only a part of it, so the
 * visible part changes on the way.
 */
export function FlyingPicture({ path, from, to, fromRadius, toRadius, ...events }: FlyingPictureProps) {
  const address = useFileAddress(path);
  const [isLoaded, setLoaded] = useState(false);
  const progress = useSharedValue(0);
  const start = useStableCallback(events.onStart);
  const end = useStableCallback(events.onEnd);

  const isReady = isLoaded && to !== undefined;
  useEffect(() => {
    if (!isReady) return;
    start();
    progress.value = withTiming(1, FLIGHT, (isFinished) => {
      if (isFinished) scheduleOnRN(end);
    });
  }, [isReady, progress, start, end]);
  useEffect(() => {
    if (address === null) end();
  }, [address, end]);

  const place = useAnimatedStyle(() => {
    const target = to ?? from;
    const mix = (a: number, b: number) => a + (b - a) * progress.value;
    return {
      left: mix(from.x, target.x),
      top: mix(from.y, target.y),
      width: mix(from.width, target.width),
      height: mix(from.height, target.height),
      borderRadius: mix(fromRadius, toRadius),
      opacity: isReady ? 1 : 0,
    };
  });
  return (
    <Animated.View style={[styles.frame, place]}>
      {address && (
        <Picture address={address} fit="cover" isEnlarged onLoad={() => setLoaded(true)} onError={end} />
      )}
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  frame: { position: 'absolute', overflow: 'hidden', pointerEvents: 'none' },
});

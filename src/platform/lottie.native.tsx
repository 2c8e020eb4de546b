import LottieView, { type LottieViewProps } from 'lottie-react-native';
import { getPlaybackSpeed, type LottiePlayerProps } from './lottieAnimation';

export type { LottiePlayerProps } from './lottieAnimation';

export function LottiePlayer({ animation, duration, width, height }: LottiePlayerProps) {
  return (
    <LottieView
      source={animation as LottieViewProps['source']}
      // The library's `duration` would round the speed to a whole number.
      speed={getPlaybackSpeed(animation, duration)}
      autoPlay
      loop={false}
      style={{ width, height }}
    />
  );
}

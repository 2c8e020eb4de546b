import { useEffect, useRef } from 'react';
import { getPlaybackSpeed, type LottiePlayerProps } from './lottieAnimation';

export type { LottiePlayerProps } from './lottieAnimation';

/** Plays an animation once, as soon as it is shown. */
export function LottiePlayer({ animation, duration, width, height }: LottiePlayerProps) {
  const frame = useRef<HTMLDivElement>(null);

  useEffect(() => {
    let stop = () => {};
    let isShown = true;
    // Loaded only when needed, so that the application starts faster.
    import('lottie-web/build/player/lottie_light').then(
      ({ default: lottie }) => {
        if (!isShown || !frame.current) return;
        const player = lottie.loadAnimation({
          container: frame.current,
          // The player changes the object it gets.
          animationData: structuredClone(animation),
          autoplay: false,
          loop: false,
        });
        player.setSpeed(getPlaybackSpeed(animation, duration));
        player.play();
        stop = () => player.destroy();
      },
      (error) => console.warn('[Lottie] The player could not be loaded', error),
    );
    return () => {
      isShown = false;
      stop();
    };
  }, [animation, duration]);

  return <div ref={frame} aria-hidden style={{ width, height }} />;
}

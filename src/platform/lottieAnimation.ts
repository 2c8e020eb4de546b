/** An animation as its JSON file holds it. */
interface LottieAnimation {
  v: string;
  /** Frames a second, first frame and last frame. */
  fr: number;
  ip: number;
  op: number;
  w: number;
  h: number;
  assets: unknown[];
  layers: unknown[];
}

export interface LottiePlayerProps {
  animation: LottieAnimation;
  /** Milliseconds that the whole animation takes. Its speed is adapted to that. */
  duration: number;
  width: number;
  height: number;
}

/** The factor by which the animation's own speed changes, so that it takes `duration` milliseconds. */
export function getPlaybackSpeed({ fr, ip, op }: LottieAnimation, duration: number): number {
  return (((op - ip) / fr) * 1000) / duration;
}

/** An animation as its JSON file holds it. */
export interface LottieAnimation {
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
  /** Milliseconds for the whole animation, whatever its own length is. */
  duration: number;
  width: number;
  height: number;
}

/** How much faster than by itself an animation runs to last as long as it is given. */
export function getPlaybackSpeed({ fr, ip, op }: LottieAnimation, duration: number): number {
  return (((op - ip) / fr) * 1000) / duration;
}

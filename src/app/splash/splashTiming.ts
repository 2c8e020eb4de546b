import type { Clock } from '@/platform/clock';

const MINIMUM_MS = 900;
const READINESS_CAP_MS = 6000;
export const FADE_MS = 220;
/** The splash disappears after this time, even if the end of the fade is never reported. */
const SETTLE_MS = 420;

const FALLBACK_LENGTH_MS = 3200;
const TAIL_MS = 120;
const DARK_SHORTENING_MS = 500;
const LIGHT_LENGTHENING_MS = 500;

interface FrameData {
  fr?: number;
  ip?: number;
  op?: number;
}

/** How long an animation is shown, calculated from the numbers of frames in its file. */
export function getShownLength({ fr, ip = 0, op }: FrameData, isDark: boolean): number {
  const isUsable = fr !== undefined && op !== undefined && fr > 0 && op > ip;
  const length = isUsable ? Math.ceil(((op - ip) / fr) * 1000) + TAIL_MS : FALLBACK_LENGTH_MS;
  return isDark ? Math.max(MINIMUM_MS, length - DARK_SHORTENING_MS) : length + LIGHT_LENGTHENING_MS;
}

interface SplashSurroundings extends Clock {
  fadeOut: (onEnd: () => void) => void;
  onFinish: () => void;
}

export interface SplashTiming {
  setReady: (isReady: boolean) => void;
  /** Call it when an animation begins: the first one, or another after a change of the theme. */
  play: (lengthMs: number) => void;
  stop: () => void;
}

/** Fades the splash out when the application is ready, the animation has ended and a minimum time has passed. */
export function startSplash({ after, fadeOut, onFinish }: SplashSurroundings): SplashTiming {
  const passed = { minimum: false, cap: false, animation: false };
  let isReady = false;
  let stage: 'shown' | 'fading' | 'gone' = 'shown';
  let cancelAnimation = () => {};

  const finish = () => {
    if (stage === 'gone') return;
    stage = 'gone';
    onFinish();
  };
  const timers = [after(MINIMUM_MS, () => pass('minimum')), after(READINESS_CAP_MS, () => pass('cap'))];

  function check() {
    if (stage !== 'shown' || !(isReady || passed.cap) || !passed.minimum || !passed.animation) return;
    stage = 'fading';
    timers.push(after(SETTLE_MS, finish));
    fadeOut(finish);
  }
  function pass(milestone: keyof typeof passed) {
    passed[milestone] = true;
    check();
  }

  return {
    setReady: (ready) => {
      isReady = ready;
      check();
    },
    play: (lengthMs) => {
      passed.animation = false;
      cancelAnimation();
      cancelAnimation = after(lengthMs, () => pass('animation'));
    },
    stop: () => {
      stage = 'gone';
      cancelAnimation();
      for (const cancel of timers) cancel();
    },
  };
}

import { createFileAddress, releaseFileAddress } from './fileAddress';
import { addToDevice } from './vorlixDevice';

/** In seconds. */
export interface SoundState {
  isPlaying: boolean;
  position: number;
  /** 0 until it is known. */
  duration: number;
}

export interface Sound {
  play: () => void;
  pause: () => void;
  seekTo: (seconds: number) => void;
  /** Stops the sound for good. */
  release: () => void;
}

export interface SoundListeners {
  /** Called also when something else takes the speaker, such as a call. The sound doesn't resume by itself. */
  onState: (state: SoundState) => void;
  /** The sound has ended and is back at its start. */
  onEnd: () => void;
}

const open = new Set<HTMLAudioElement>();
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    takeSpeaker: () => {
      for (const player of open) player.pause();
    },
  });
}

/** Opens a file, paused. Rejects when it is no sound. */
export async function openSound(path: string, { onState, onEnd }: SoundListeners): Promise<Sound> {
  const address = await createFileAddress(path);
  const player = new Audio();
  const release = () => {
    open.delete(player);
    for (const name of EVENTS) player.removeEventListener(name, tell);
    player.removeEventListener('ended', end);
    player.pause();
    player.removeAttribute('src');
    player.load();
    releaseFileAddress(address);
  };
  const tell = () =>
    onState({
      isPlaying: !player.paused && !player.ended,
      position: player.currentTime,
      duration: Number.isFinite(player.duration) ? player.duration : 0,
    });
  const end = () => {
    player.currentTime = 0;
    onEnd();
  };
  try {
    await new Promise<void>((resolve, reject) => {
      player.onloadedmetadata = () => resolve();
      player.onerror = () => reject(new Error(player.error?.message || 'No sound'));
      player.src = address;
    });
  } catch (error) {
    release();
    throw error;
  }
  open.add(player);
  for (const name of EVENTS) player.addEventListener(name, tell);
  player.addEventListener('ended', end);
  tell();
  return {
    // A browser refuses to play before the first touch. The sound stays paused, and `onState` reports that.
    play: () => void player.play().catch(tell),
    pause: () => player.pause(),
    seekTo: (seconds) => {
      player.currentTime = seconds;
    },
    release,
  };
}

const EVENTS = ['play', 'pause', 'timeupdate', 'durationchange', 'seeked'] as const;

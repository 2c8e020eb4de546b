import { type AudioPlayer, type AudioStatus, createAudioPlayer, setAudioModeAsync } from 'expo-audio';
import { toFileUri } from './filePath';
import type { openSound as openPageSound, SoundListeners, SoundState } from './sound';

const UPDATE_MS = 200;
const MODE = {
  playsInSilentMode: true,
  interruptionMode: 'doNotMix',
  shouldPlayInBackground: true,
} as const;
/**
 * The title on the lock screen, above the pause button. The phone keeps playing in the background only while this
 * shows.
 */
const LOCK_SCREEN = { title: 'Vorlix Mail' };

/**
 * After a call, or when the application comes back, the library resumes every player that was paused. It would read a
 * message aloud to anyone who holds the phone. So each pause discards the player, and playing on creates a new one.
 */
export const openSound: typeof openPageSound = async (path, { onState, onEnd }: SoundListeners) => {
  await setAudioModeAsync(MODE);
  const uri = toFileUri(path);
  let state: SoundState = { isPlaying: false, position: 0, duration: await readDuration(uri) };
  let player: AudioPlayer | null = null;

  const change = (next: Partial<SoundState>) => {
    state = { ...state, ...next };
    onState(state);
  };
  const giveUp = () => {
    if (player) dispose(player);
    player = null;
  };
  const hear = (status: AudioStatus) => {
    if (!player) return;
    if (status.didJustFinish) {
      giveUp();
      change({ isPlaying: false, position: 0 });
      onEnd();
    } else if (status.playing) {
      change({ isPlaying: true, position: status.currentTime });
    } else if (state.isPlaying && !status.isBuffering) {
      giveUp();
      change({ isPlaying: false });
    }
  };
  change({});
  return {
    play: () => {
      if (player) return;
      player = createAudioPlayer(uri, { updateInterval: UPDATE_MS });
      player.addListener('playbackStatusUpdate', hear);
      if (state.position > 0) void player.seekTo(state.position);
      player.setActiveForLockScreen(true, LOCK_SCREEN);
      player.play();
    },
    pause: () => {
      giveUp();
      change({ isPlaying: false });
    },
    seekTo: (position) => {
      void player?.seekTo(position);
      change({ position });
    },
    release: giveUp,
  };
};

function dispose(player: AudioPlayer): void {
  player.removeAllListeners('playbackStatusUpdate');
  player.pause();
  player.clearLockScreenControls();
  player.remove();
  player.release();
}

function readDuration(uri: string): Promise<number> {
  const player = createAudioPlayer(uri, { updateInterval: UPDATE_MS });
  return new Promise<number>((resolve, reject) => {
    player.addListener('playbackStatusUpdate', ({ isLoaded, duration, error }) => {
      if (error) reject(new Error(error));
      else if (isLoaded) resolve(Number.isFinite(duration) ? duration : 0);
    });
  }).finally(() => dispose(player));
}

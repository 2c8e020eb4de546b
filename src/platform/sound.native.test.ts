/*
 * Plays a sound through a fake audio library, interrupts it with a call and plays on. The set
 * `players` holds those not yet removed, so its size shows whether the code under test has
 * discarded its player.
 */
import type { AudioStatus } from 'expo-audio';
import { expect, test, vi } from 'vitest';
import { openSound } from './sound.native';

type Listener = (status: Partial<AudioStatus>) => void;

/** The library's behaviour: after a call it resumes every player that the call had paused. */
const phone = vi.hoisted(() => ({
  players: new Set<{ hear: Listener; isPlaying: boolean; from: number }>(),
  call() {
    // Only the pause is reported. A player still in the set afterwards is one that the library
    // would resume.
    for (const player of phone.players) player.hear({ isLoaded: true, playing: false });
  },
  tell(status: object) {
    for (const player of phone.players) player.hear({ isLoaded: true, duration: 60, ...status });
  },
}));

vi.mock('./filePath', () => ({ toFileUri: (path: string) => path }));
vi.mock('expo-audio', () => ({
  setAudioModeAsync: async () => {},
  createAudioPlayer: () => {
    const own = { hear: (() => {}) as Listener, isPlaying: false, from: 0 };
    phone.players.add(own);
    return {
      addListener: (_: string, listener: Listener) => {
        own.hear = listener;
      },
      removeAllListeners: () => {},
      seekTo: async (seconds: number) => {
        own.from = seconds;
      },
      play: () => {
        own.isPlaying = true;
      },
      pause: () => {},
      setActiveForLockScreen: () => {},
      clearLockScreenControls: () => {},
      remove: () => phone.players.delete(own),
      release: () => {},
    };
  },
}));

test('a sound stays paused after a call, and the user can play on from there', async () => {
  const states: unknown[] = [];
  const opening = openSound('/speech.mp3', { onState: (state) => states.push(state), onEnd: () => {} });
  await vi.waitFor(() => expect(phone.players.size).toBe(1));
  // Opening waits for a loaded status to learn the duration, here 60. The player used for that is
  // then removed.
  phone.tell({});
  const sound = await opening;
  expect(phone.players.size).toBe(0);

  sound.play();
  phone.tell({ playing: true, currentTime: 12 });
  phone.call();
  // The call's status has no time, so position 12 comes from the last playing status.
  expect(states.at(-1)).toEqual({ isPlaying: false, position: 12, duration: 60 });
  expect(phone.players.size).toBe(0);

  sound.play();
  // This is a new player, moved to second 12 before it plays.
  expect([...phone.players]).toEqual([expect.objectContaining({ isPlaying: true, from: 12 })]);
  sound.release();
  expect(phone.players.size).toBe(0);
});

import { fileSystem } from '@/platform/fileSystem';
import { openSound, type Sound, type SoundState } from '@/platform/sound';
import { createSpokenFilePath } from './spokenFiles';

const PLAYER_SEEK_SECONDS = 10;
const PLAYER_AUTO_CLOSE_MS = 3000;

export const SILENCE: SoundState = { isPlaying: false, position: 0, duration: 0 };

interface SpeechListeners {
  onState: (state: SoundState) => void;
  /** Called a few seconds after the speech has ended. */
  onFinished: () => void;
  /** The speech can't be played. */
  onFailed: () => void;
}

/** Plays an MP3 given as base64. Its file lies in the cache folder until `close` is called. */
export function createSpeechPlayer(base64: string, { onState, onFinished, onFailed }: SpeechListeners) {
  const path = createSpokenFilePath();
  let state = SILENCE;
  let sound: Sound | undefined;
  let closing: ReturnType<typeof setTimeout> | undefined;
  let isHeld = false;
  let isOver = false;

  const play = () => {
    clearTimeout(closing);
    if (!isHeld) sound?.play();
  };
  const seek = (seconds: number) => sound?.seekTo(seconds);

  async function start(): Promise<void> {
    await fileSystem.writeFile(path, base64, 'base64');
    const opened = await openSound(path, {
      onState: (next) => {
        state = next;
        if (!isOver) onState(next);
      },
      onEnd: () => {
        closing = setTimeout(onFinished, PLAYER_AUTO_CLOSE_MS);
      },
    });
    if (isOver) return opened.release();
    sound = opened;
    play();
  }
  const started = start().catch((error) => {
    console.warn('[Voice] A message could not be played:', error);
    if (!isOver) onFailed();
  });

  return {
    toggle: () => (state.isPlaying ? sound?.pause() : play()),
    rewind: () => seek(Math.max(state.position - PLAYER_SEEK_SECONDS, 0)),
    forward: () => {
      if (state.duration > 0) seek(Math.min(state.position + PLAYER_SEEK_SECONDS, state.duration));
    },
    /** Pauses the speech and keeps it from playing while `next` is true. It doesn't resume by itself. */
    hold(next: boolean) {
      isHeld = next;
      if (next) sound?.pause();
    },
    close() {
      isOver = true;
      clearTimeout(closing);
      sound?.release();
      sound = undefined;
      // The file may still be being written, so it is removed after that.
      void started.then(() => fileSystem.unlink(path)).catch(() => {});
    },
  };
}

const twoDigits = (value: number) => String(Math.floor(value)).padStart(2, '0');

/** The time that is left, as "mm:ss". */
export function formatRemainingTime({ position, duration }: SoundState): string {
  const left = Math.max(0, duration - position);
  return `${twoDigits(left / 60)}:${twoDigits(left % 60)}`;
}

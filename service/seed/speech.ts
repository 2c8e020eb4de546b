const SECONDS = 6;
const FRAMES_PER_SECOND = 44_100 / 1152;
const FRAME_BYTES = 104;
/** MPEG 1 layer III, 32 kbit/s, 44.1 kHz, one channel. */
const HEADER = [0xff, 0xfb, 0x10, 0xc4];
const GAIN = 204;
/** One note for each syllable, as a line of the spectrum. 0 is a pause. */
const MELODY = [6, 8, 7, 0, 9, 7, 6, 0, 0, 7, 9, 10, 8, 0, 6, 0, 0];
const FRAMES_PER_NOTE = 7;

const bits = (value: number, width: number) => value.toString(2).padStart(width, '0');

/** One half of a frame, with a single line of the spectrum. */
function granule(line: number): { side: string; main: string } {
  const pairs = line === 0 ? 0 : Math.floor(line / 2) + 1;
  // A silent pair takes one bit. The pair with the sound ends the run and also has a sign.
  const main = line === 0 ? '' : `${'1'.repeat(pairs - 1)}${line % 2 === 0 ? '010' : '0010'}`;
  const tables = bits(1, 5).repeat(3);
  const side = `${bits(main.length, 12)}${bits(pairs, 9)}${bits(GAIN, 8)}00000${tables}${bits(7, 4)}${bits(7, 3)}000`;
  return { side, main };
}

function frame(line: number): Buffer {
  const { side, main } = granule(line);
  const content = `${'0'.repeat(18)}${side}${side}${main}${main}`;
  const bytes = (content.match(/.{1,8}/g) ?? []).map((byte) => Number.parseInt(byte.padEnd(8, '0'), 2));
  const whole = Buffer.alloc(FRAME_BYTES);
  whole.set([...HEADER, ...bytes]);
  return whole;
}

/** An MP3 file with a hummed phrase, for trying out reading aloud. */
export function makeSpeech(): Buffer {
  const count = Math.round(SECONDS * FRAMES_PER_SECOND);
  return Buffer.concat(
    Array.from({ length: count }, (_, index) =>
      frame(MELODY[Math.floor(index / FRAMES_PER_NOTE) % MELODY.length]!),
    ),
  );
}

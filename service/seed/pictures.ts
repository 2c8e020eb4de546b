import { crc32, deflateSync } from 'node:zlib';

const SIGNATURE = Buffer.from([0x89, 0x50, 0x4e, 0x47, 0x0d, 0x0a, 0x1a, 0x0a]);
const CHUNK_FRAME = 12;

function chunk(type: string, content: Uint8Array): Buffer {
  const body = Buffer.concat([Buffer.from(type, 'latin1'), content]);
  const frame = Buffer.alloc(4 + body.length + 4);
  frame.writeUInt32BE(content.length, 0);
  body.copy(frame, 4);
  frame.writeUInt32BE(crc32(body), 4 + body.length);
  return frame;
}

function hueOf(name: string): number {
  return crc32(Buffer.from(name)) % 360;
}

/** A channel of a pastel colour: `shift` is 0 for red, 120 for green, 240 for blue. */
function channel(hue: number, shift: number, light: number): number {
  return Math.round(255 * light * (0.8 + 0.2 * Math.cos(((hue - shift) * Math.PI) / 180)));
}

/** Draws hills under a sky, in colours that depend on the name. With `bytes` the file gets exactly that size. */
export function drawPicture(name: string, width: number, height: number, bytes?: number): Buffer {
  const hue = hueOf(name);
  const row = 1 + width * 3;
  const pixels = Buffer.alloc(row * height);
  for (let y = 0; y < height; y += 1) {
    for (let x = 0; x < width; x += 1) {
      const ridge = 0.6 + 0.12 * Math.sin((x / width) * 7 + hue) + 0.05 * Math.sin((x / width) * 19);
      const isSky = y / height < ridge;
      const light = isSky ? 0.75 + (0.25 * y) / height : 0.45 + 0.2 * (y / height - ridge);
      const tone = isSky ? hue : hue + 60;
      const at = y * row + 1 + x * 3;
      pixels[at] = channel(tone, 0, light);
      pixels[at + 1] = channel(tone, 120, light);
      pixels[at + 2] = channel(tone, 240, light);
    }
  }
  const header = Buffer.alloc(13);
  header.writeUInt32BE(width, 0);
  header.writeUInt32BE(height, 4);
  header.set([8, 2, 0, 0, 0], 8);
  const parts = [SIGNATURE, chunk('IHDR', header), chunk('IDAT', deflateSync(pixels, { level: 1 }))];
  const end = chunk('IEND', Buffer.alloc(0));
  if (bytes !== undefined) {
    const used = [...parts, end].reduce((sum, part) => sum + part.length, 0);
    // A private chunk pads the file. Viewers skip it.
    parts.push(chunk('paDd', Buffer.alloc(bytes - used - CHUNK_FRAME)));
  }
  return Buffer.concat([...parts, end]);
}

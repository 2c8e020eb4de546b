const MB = 1024 * 1024;
/**
 * Readers see at most 5 MB of pictures in a letter, and none above 3 MB: a notice takes the place of the others. So five
 * photos have room. An animation would stop if it were made smaller.
 */
const getLargestSize = ({ type }: Blob) => (type === 'image/gif' ? 3 * MB : MB);
/** Wider than any page, also on a screen with fine dots. */
const LONGEST_SIDE = 2400;
const QUALITY = 0.85;

const readAddress = (picture: Blob) =>
  new Promise<string>((resolve, reject) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.onerror = () => reject(reader.error);
    reader.readAsDataURL(picture);
  });

async function shrink(picture: Blob): Promise<string> {
  const bitmap = await createImageBitmap(picture);
  const scale = Math.min(1, LONGEST_SIDE / Math.max(bitmap.width, bitmap.height));
  const canvas = document.createElement('canvas');
  canvas.width = Math.round(bitmap.width * scale);
  canvas.height = Math.round(bitmap.height * scale);
  const brush = canvas.getContext('2d')!;
  // Otherwise transparent parts become black.
  brush.fillStyle = 'white';
  brush.fillRect(0, 0, canvas.width, canvas.height);
  brush.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
  return canvas.toDataURL('image/jpeg', QUALITY);
}

/** Returns the picture as a `data:` address. One that the browser can't draw keeps its size. */
export const readPicture = (picture: Blob): Promise<string> =>
  picture.size > getLargestSize(picture)
    ? shrink(picture).catch(() => readAddress(picture))
    : readAddress(picture);

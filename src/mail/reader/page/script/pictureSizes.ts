import type { StyleChanges } from './styleChanges';

const readPixels = (length: string | null) =>
  /^\s*[\d.]+(?:px)?\s*$/.test(length ?? '') ? Number.parseFloat(length!) : 0;

/** The size that the sender gave a picture. Zero for a side that he left open. */
export const readGivenSize = (picture: HTMLImageElement) => ({
  width: readPixels(picture.style.width) || readPixels(picture.getAttribute('width')),
  height: readPixels(picture.style.height) || readPixels(picture.getAttribute('height')),
});

/** Many pictures are as wide as the page, but keep the height that they have on a large screen. */
export function keepProportions(changes: StyleChanges): void {
  const flattened = Array.from(document.images).flatMap((picture) => {
    const { width, height } = readGivenSize(picture);
    const isNarrower =
      height > 0 && picture.offsetHeight === Math.round(height) && picture.offsetWidth < width - 1;
    return isNarrower && getComputedStyle(picture).objectFit === 'fill' ? [{ picture, width, height }] : [];
  });
  for (const { picture, width, height } of flattened) {
    changes.make(picture, { height: 'auto', 'aspect-ratio': `${width} / ${height}` });
  }
}

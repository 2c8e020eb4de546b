/** The areas of the maps as their sender wrote them. */
const written = new WeakMap<HTMLAreaElement, readonly number[]>();

const readPixels = (length: string | null) =>
  /^\s*[\d.]+(?:px)?\s*$/.test(length ?? '') ? Number.parseFloat(length!) : 0;

/** The size that the sender gave the picture, on which he drew its areas. */
function readGivenSize(picture: HTMLImageElement): { width: number; height: number } {
  const { style, naturalWidth, naturalHeight } = picture;
  const width = readPixels(style.width) || readPixels(picture.getAttribute('width')) || naturalWidth;
  const height = readPixels(style.height) || readPixels(picture.getAttribute('height'));
  return { width, height: height || (width * naturalHeight) / naturalWidth };
}

function fitAreas(picture: HTMLImageElement): void {
  const name = CSS.escape(picture.useMap.replace(/^[^#]*#/, ''));
  const given = readGivenSize(picture);
  const scales = [picture.offsetWidth / given.width, picture.offsetHeight / given.height];
  if (!scales.every((scale) => scale > 0 && Number.isFinite(scale))) return;
  for (const area of Array.from(
    document.querySelectorAll<HTMLAreaElement>(`map[name="${name}"] area, map[id="${name}"] area`),
  )) {
    const places = written.get(area) ?? area.coords.split(/[\s,;]+/).map(Number);
    written.set(area, places);
    // Across and down by turns. The third number of a circle is its radius, which is scaled like the width.
    area.coords = places.map((place, index) => Math.round(place * scales[index % 2]!)).join();
  }
}

/** Browsers don't scale the pressable areas of a picture with it. So this does, whenever its size changes. */
export function fitImageMaps(): void {
  const pictures = Array.from(document.querySelectorAll<HTMLImageElement>('img[usemap]'));
  if (pictures.length === 0) return;
  const sizes = new ResizeObserver((changes) => {
    for (const { target } of changes) fitAreas(target as HTMLImageElement);
  });
  for (const picture of pictures) {
    sizes.observe(picture);
    picture.addEventListener('load', () => fitAreas(picture));
  }
}

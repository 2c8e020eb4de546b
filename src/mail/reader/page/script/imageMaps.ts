import { readGivenSize } from './pictureSizes';

/** The size on which the sender measured the areas. */
function readMappedSize(picture: HTMLImageElement): { width: number; height: number } {
  const { naturalWidth, naturalHeight } = picture;
  const given = readGivenSize(picture);
  const width = given.width || naturalWidth;
  return { width, height: given.height || (width * naturalHeight) / naturalWidth };
}

/** The areas as their sender wrote them. */
const written = new WeakMap<HTMLAreaElement, readonly number[]>();

function fitAreas(picture: HTMLImageElement, { areas }: HTMLMapElement): void {
  const given = readMappedSize(picture);
  const scales = [picture.offsetWidth / given.width, picture.offsetHeight / given.height];
  if (!scales.every((scale) => scale > 0 && Number.isFinite(scale))) return;
  for (const area of Array.from(areas as HTMLCollectionOf<HTMLAreaElement>)) {
    const places = written.get(area) ?? area.coords.split(/[\s,;]+/).map(Number);
    written.set(area, places);
    // Distances across and down by turns. The third number of a circle is its radius, which follows the width.
    area.coords = places.map((place, index) => Math.round(place * scales[index % 2]!)).join();
  }
}

/** Browsers don't scale the linked areas of a picture with it. So this does, whenever its size changes. */
export function fitImageMaps(): void {
  const pictures = new Map(
    Array.from(document.querySelectorAll<HTMLImageElement>('img[usemap]'), (picture) => [
      picture.useMap.replace('#', ''),
      picture,
    ]),
  );
  if (pictures.size === 0) return;
  const maps = new Map<Element, HTMLMapElement>();
  const adapt = (picture: Element) => fitAreas(picture as HTMLImageElement, maps.get(picture)!);
  const sizes = new ResizeObserver((changes) => {
    for (const { target } of changes) adapt(target);
  });
  for (const map of Array.from(document.querySelectorAll('map'))) {
    const picture = pictures.get(map.name) ?? pictures.get(map.id);
    if (!picture || maps.has(picture)) continue;
    maps.set(picture, map);
    sizes.observe(picture);
    picture.addEventListener('load', () => adapt(picture));
  }
}

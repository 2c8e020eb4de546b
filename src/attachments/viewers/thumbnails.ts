import type { ViewerTrigger } from '../panel/types';

/** Position and size in the window. */
interface Frame {
  x: number;
  y: number;
  width: number;
  height: number;
}

interface Measurable {
  measureInWindow: (tell: (x: number, y: number, width: number, height: number) => void) => void;
}

/** The thumbnails on screen, by viewer and page. */
const thumbnails = new Map<string, Measurable>();
const toKey = ({ id, index }: ViewerTrigger) => `${id}#${index}`;

/** The returned function removes the thumbnail again. */
export function registerThumbnail(trigger: ViewerTrigger, view: Measurable): () => void {
  const key = toKey(trigger);
  thumbnails.set(key, view);
  return () => {
    if (thumbnails.get(key) === view) thumbnails.delete(key);
  };
}

/** Resolves to undefined if the thumbnail is no longer on screen. */
export function measureThumbnail(trigger: ViewerTrigger): Promise<Frame | undefined> {
  const view = thumbnails.get(toKey(trigger));
  if (!view) return Promise.resolve(undefined);
  return new Promise((resolve) =>
    view.measureInWindow((x, y, width, height) =>
      resolve(width > 0 && height > 0 ? { x, y, width, height } : undefined),
    ),
  );
}

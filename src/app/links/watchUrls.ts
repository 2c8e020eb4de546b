import { getInitialUrl, onUrl } from '@/platform/links';

/** The launching address and every later one. Returns the end of it. */
export function watchUrls(hear: (url: string) => void): () => void {
  let isOver = false;
  getInitialUrl().then(
    (url) => url && !isOver && hear(url),
    () => {},
  );
  const stop = onUrl(hear);
  return () => {
    isOver = true;
    stop();
  };
}

import { getInitialUrl, onUrl } from '@/platform/links';

/**
 * Calls `hear` with the URL that has started the application and with all later ones. The returned function stops that.
 */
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

import { useEffect, useRef } from 'react';

export interface CaptchaFrameProps {
  /** The captcha's page. */
  url: string;
  /** A text that the page posted, unchanged. */
  onMessage: (text: string) => void;
  /** The page could not be loaded. */
  onLoadError: (message: string) => void;
}

/**
 * The captcha runs in a frame without access to the application's page. Browsers don't report frames that fail to load.
 */
export function CaptchaFrame({ url, onMessage }: CaptchaFrameProps) {
  const frame = useRef<HTMLIFrameElement>(null);

  useEffect(() => {
    const listen = ({ source, data }: MessageEvent) => {
      if (source === frame.current?.contentWindow && typeof data === 'string') onMessage(data);
    };
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, [onMessage]);

  return (
    <iframe
      ref={frame}
      src={url}
      title="Verification"
      sandbox="allow-scripts allow-forms allow-popups"
      style={{ border: 0, width: '100%', height: '100%', colorScheme: 'light' }}
    />
  );
}

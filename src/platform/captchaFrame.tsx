import { useEffect, useRef } from 'react';

export interface CaptchaFrameProps {
  /** The captcha's page. */
  url: string;
  /** What the page tells, word by word. */
  onMessage: (text: string) => void;
  /** The page could not be loaded. */
  onLoadError: (message: string) => void;
}

/** A page of its own without any rights over the application's. A browser reports no failed frames. */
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

import { type Ref, useEffect, useImperativeHandle, useLayoutEffect, useMemo, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { hearPage } from './pageScript';
import { createSignal } from './signal';
import { addToDevice } from './vorlixDevice';

export interface WebPageHandle {
  /**
   * Sends a text to the page, which gets it as a "message" event of its window. A text sent before the page listens is
   * lost, so the page should post first.
   */
  post: (text: string) => void;
}

export interface WebPageProps {
  ref?: Ref<WebPageHandle>;
  /** A whole document with its scripts. The first of them must be `PAGE_POST_SCRIPT`. */
  html: string;
  /** The page's name for screen readers. */
  title: string;
  /** A text that the page posted with `postToApp`. */
  onMessage?: (text: string) => void;
  /** The reader pressed a link, and may have taken any of these texts for it. The page itself never navigates. */
  onLink?: (url: string, texts: readonly string[]) => void;
  /** The document has loaded. Its scripts may not run. */
  onLoad?: () => void;
  /** The page's process ended, or it could not be loaded. Only a new `key` shows it again. */
  onLost?: () => void;
  /** Whether the page scrolls itself. If not, the caller gives it the height of its content. */
  scrollEnabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

const losses = createSignal(0);
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({ loseWebPages: () => losses.set(losses.get() + 1) });
}

let frameCount = 0;

/**
 * Shows a foreign page in a frame that may only run its own scripts. If it tries to navigate, the browser stops it, by
 * the rule of `allowFrame`, and the page is lost.
 */
export function WebPage({
  ref,
  html,
  title,
  onMessage,
  onLink,
  onLoad,
  onLost,
  scrollEnabled = false,
  style,
}: WebPageProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const shown = useRef<string>(null);

  useImperativeHandle(ref, () => ({
    post: (text) => frame.current?.contentWindow?.postMessage(text, '*'),
  }));

  // A layout effect: a page may post its first message before the browser has time for other effects.
  useLayoutEffect(() => {
    const listen = ({ source, data }: MessageEvent) => {
      if (source === frame.current?.contentWindow && typeof data === 'string') {
        hearPage(data, { onMessage, onLink });
      }
    };
    window.addEventListener('message', listen);
    return () => window.removeEventListener('message', listen);
  }, [onMessage, onLink]);

  useEffect(() => losses.listen(() => onLost?.()), [onLost]);

  const handleLoad = () => {
    const isSecondPage = shown.current === html;
    shown.current = html;
    if (isSecondPage) onLost?.();
    else onLoad?.();
  };

  // A frame that is given another page would add a step to the browser's history.
  // biome-ignore lint/correctness/useExhaustiveDependencies: each page has a frame of its own
  const key = useMemo(() => ++frameCount, [html]);
  return (
    <View style={style}>
      <iframe
        key={key}
        ref={frame}
        srcDoc={html}
        title={title}
        sandbox="allow-scripts"
        scrolling={scrollEnabled ? 'auto' : 'no'}
        onLoad={handleLoad}
        style={{ border: 0, display: 'block', width: '100%', height: '100%' }}
      />
    </View>
  );
}

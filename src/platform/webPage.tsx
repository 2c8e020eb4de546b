import { type Ref, useEffect, useImperativeHandle, useMemo, useRef } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';
import { hearPage } from './pageScript';
import { createSignal } from './signal';
import { addToDevice } from './vorlixDevice';

export interface WebPageHandle {
  /**
   * Delivers a text to the page, which hears it as a "message" event of its window. Before the page listens, texts
   * are lost: let it post first.
   */
  post: (text: string) => void;
}

export interface WebPageProps {
  ref?: Ref<WebPageHandle>;
  /** A whole document. It carries its own scripts; the first of them is `PAGE_POST_SCRIPT`. */
  html: string;
  /** What a screen reader calls the page. */
  title: string;
  /** A text that the page posted with `postToApp`. */
  onMessage?: (text: string) => void;
  /**
   * The reader pressed a link, and may have taken it for any of these texts. The page stays as it is, whatever happens to
   * the address.
   */
  onLink?: (url: string, texts: readonly string[]) => void;
  /** The document is there, whether its scripts speak or not. */
  onLoad?: () => void;
  /** The page is gone: its process ended or it could not be loaded. Only a new key shows it again. */
  onLost?: () => void;
  /** Whether the page scrolls by itself. Otherwise whoever shows it gives it the height of its content. */
  scrollEnabled?: boolean;
  style?: StyleProp<ViewStyle>;
}

const losses = createSignal(0);
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({ loseWebPages: () => losses.set(losses.get() + 1) });
}

let frameCount = 0;

/**
 * A foreign page in a frame that may run its own scripts and nothing else. Where it could still send itself away,
 * `allowFrame` of the runtime stops it before anything is asked for; the page is lost then.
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

  useEffect(() => {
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

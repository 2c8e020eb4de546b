import { useImperativeHandle, useMemo, useRef } from 'react';
import { View } from 'react-native';
import { WebView, type WebViewProps } from 'react-native-webview';
import { hearPage } from './pageScript';
import type { WebPageProps } from './webPage';

/** With this name, senders' servers deliver their pages for phones. */
const EMAIL_WEBVIEW_USER_AGENT =
  'Mozilla/5.0 (Linux; Android 14; Mobile) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/121.0.6167.171 Mobile Safari/537.36';

const EMAIL_WEBVIEW_STATIC_PROPS: WebViewProps = {
  showsVerticalScrollIndicator: false,
  showsHorizontalScrollIndicator: false,
  bounces: false,
  overScrollMode: 'never',
  nestedScrollEnabled: false,
  javaScriptEnabled: true,
  domStorageEnabled: true,
  setSupportMultipleWindows: false,
  scalesPageToFit: false,
  setBuiltInZoomControls: false,
  textZoom: 100,
  userAgent: EMAIL_WEBVIEW_USER_AGENT,
  mixedContentMode: 'never',
  // Otherwise the pictures of a message would be requested with the application's cookies, and tell senders who reads.
  thirdPartyCookiesEnabled: false,
  allowsFullscreenVideo: false,
  mediaPlaybackRequiresUserAction: false,
  cacheEnabled: true,
  cacheMode: 'LOAD_CACHE_ELSE_NETWORK',
  // With a shorter list the library opens all other addresses without asking.
  originWhitelist: ['*'],
};

/** Android blocks unencrypted requests, so the page asks for `http:` pictures over HTTPS. */
const SAFE_REQUESTS = '<meta http-equiv="Content-Security-Policy" content="upgrade-insecure-requests">';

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
  const view = useRef<WebView>(null);
  useImperativeHandle(ref, () => ({ post: (text) => view.current?.postMessage(text) }));

  // A new object would load the page again.
  const source = useMemo(() => ({ html: html.replace('<head>', `<head>${SAFE_REQUESTS}`) }), [html]);
  return (
    <View style={style} accessibilityLabel={title}>
      <WebView
        {...EMAIL_WEBVIEW_STATIC_PROPS}
        ref={view}
        source={source}
        scrollEnabled={scrollEnabled}
        style={{ backgroundColor: 'transparent' }}
        onMessage={({ nativeEvent }) => hearPage(nativeEvent.data, { onMessage, onLink })}
        // Android asks here before every navigation. Links that the reader presses arrive as messages, so every other
        // navigation is the sender's and is refused.
        onShouldStartLoadWithRequest={() => false}
        // Android navigates anyway when the answer takes more than a quarter of a second.
        onLoadStart={({ nativeEvent }) => {
          if (!/^https?:/i.test(nativeEvent.url)) return;
          view.current?.stopLoading();
          onLost?.();
        }}
        onLoad={() => onLoad?.()}
        onError={(event) => {
          event.preventDefault();
          onLost?.();
        }}
        onRenderProcessGone={() => onLost?.()}
      />
    </View>
  );
}

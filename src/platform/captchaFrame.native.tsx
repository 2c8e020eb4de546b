/*
 * Shows the captcha's page in a web view and hands the texts it posts to `onMessage`. A failed
 * load and an error status of the server both end in `onLoadError`.
 */
import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import type { CaptchaFrameProps } from './captchaFrame';
import { openUrl } from './links';

/** Links of the captcha, such as its terms, open in the browser. In the frame they would replace the captcha. */
function openWindow(url: string) {
  // The page chooses this address. One with another scheme, such as `tel:`, is dropped silently.
  if (!url.startsWith('https://')) return;
  openUrl(url).catch((error) =>
    console.warn('[Captcha] No application on the device opens the page:', error),
  );
}

export function CaptchaFrame({ url, onMessage, onLoadError }: CaptchaFrameProps) {
  // An answer such as 404 still loads a page, so it arrives at `onHttpError` and not at `onError`.
  return (
    <WebView
      source={{ uri: url }}
      style={styles.page}
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={false}
      onOpenWindow={({ nativeEvent }) => openWindow(nativeEvent.targetUrl)}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      onError={({ nativeEvent }) => onLoadError(nativeEvent.description)}
      onHttpError={({ nativeEvent }) => onLoadError(`the page answered ${nativeEvent.statusCode}`)}
    />
  );
}

const styles = StyleSheet.create({ page: { backgroundColor: 'transparent' } });

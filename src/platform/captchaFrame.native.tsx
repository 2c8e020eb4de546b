import { StyleSheet } from 'react-native';
import { WebView } from 'react-native-webview';
import type { CaptchaFrameProps } from './captchaFrame';

export function CaptchaFrame({ url, onMessage, onLoadError }: CaptchaFrameProps) {
  return (
    <WebView
      source={{ uri: url }}
      style={styles.page}
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={false}
      setSupportMultipleWindows={false}
      onMessage={({ nativeEvent }) => onMessage(nativeEvent.data)}
      onError={({ nativeEvent }) => onLoadError(nativeEvent.description)}
      onHttpError={({ nativeEvent }) => onLoadError(`the page answered ${nativeEvent.statusCode}`)}
    />
  );
}

const styles = StyleSheet.create({ page: { backgroundColor: 'transparent' } });

import { Image } from 'expo-image';
import { StyleSheet } from 'react-native';
import type { PictureProps } from './picture';

export type { PictureProps } from './picture';

/** Phones scale a picture down while they read it. */
export const MOST_PIXELS: number = Number.MAX_SAFE_INTEGER;

export function Picture({ address, fit, isEnlarged = false, label, onLoad, onError }: PictureProps) {
  return (
    <Image
      source={{ uri: address }}
      contentFit={fit}
      cachePolicy="memory"
      // When false, the picture keeps all its pixels, as far as the device can draw them.
      allowDownscaling={!isEnlarged}
      accessible={label !== undefined}
      accessibilityLabel={label}
      onLoad={({ source }) => onLoad?.(source)}
      onError={onError}
      style={StyleSheet.absoluteFill}
    />
  );
}

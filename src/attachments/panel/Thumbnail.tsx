/*
 * Shows a picture in a small frame and registers the frame's view under a viewer's id and page, if
 * the file has a trigger.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Picture } from '@/platform/picture';
import { useFileAddress } from '../useFileAddress';
import { registerThumbnail } from '../viewers/thumbnails';
import type { ViewerTrigger } from './types';

interface ThumbnailProps {
  address: string;
  trigger: ViewerTrigger | undefined;
  onError: () => void;
}

/** A small picture of the file, from which the image viewer opens. */
export function Thumbnail({ address, trigger, onError }: ThumbnailProps) {
  const view = useRef<View>(null);
  const shown = useFileAddress(address);
  const { id, index } = trigger ?? {};
  // Depends on the two values and not on the trigger object, so a new but equal object doesn't
  // register the view again. What registerThumbnail returns becomes the effect's cleanup.
  useEffect(() => {
    if (id === undefined || index === undefined || !view.current) return;
    return registerThumbnail({ id, index }, view.current);
  }, [id, index]);
  return (
    <View ref={view} style={styles.frame}>
      {shown && <Picture address={shown} fit="cover" onError={onError} />}
    </View>
  );
}

const styles = StyleSheet.create({
  frame: { width: 36, height: 36, borderRadius: 8, overflow: 'hidden', pointerEvents: 'none' },
});

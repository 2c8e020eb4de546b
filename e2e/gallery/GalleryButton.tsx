/*
 * On a press the button first measures itself and calls onPress from the measuring callback, so
 * the caller receives window coordinates.
 */
import { useRef } from 'react';
import { Pressable, type View } from 'react-native';
import { Typography } from '@/ui/typography';

interface Rectangle {
  x: number;
  y: number;
  width: number;
  height: number;
}

/** A plain button that passes its place on screen to `onPress`. */
export function GalleryButton({ name, onPress }: { name: string; onPress: (place: Rectangle) => void }) {
  // While no view is attached, the optional call skips the measuring and with it onPress.
  const view = useRef<View>(null);
  return (
    <Pressable
      ref={view}
      accessibilityRole="button"
      onPress={() => view.current?.measureInWindow((x, y, width, height) => onPress({ x, y, width, height }))}
      style={{ paddingVertical: 10, alignSelf: 'flex-start' }}
    >
      <Typography>{name}</Typography>
    </Pressable>
  );
}

import { useInsertionEffect, useRef, useState } from 'react';
import type { ViewProps } from 'react-native';

interface ContextClickPlace {
  /** In window coordinates. */
  x: number;
  y: number;
}

/** Properties of a view that answers a right click and the keyboard's menu key. */
export function useContextClick(answer: (place: ContextClickPlace) => void): ViewProps {
  const newest = useRef(answer);
  useInsertionEffect(() => {
    newest.current = answer;
  });
  const [properties] = useState(() => ({
    onContextMenu(event: { nativeEvent: MouseEvent; preventDefault: () => void }) {
      const { clientX, clientY } = event.nativeEvent;
      // A long press sends this event as well, but a finger uses swipes.
      if ((event.nativeEvent as Partial<PointerEvent>).pointerType === 'touch') return;
      event.preventDefault();
      newest.current({ x: clientX, y: clientY });
    },
  }));
  return properties as ViewProps;
}

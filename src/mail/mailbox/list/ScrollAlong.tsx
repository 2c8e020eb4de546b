import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';

interface ScrollAlongProps {
  list: RefObject<ScrollView | null>;
  /** All that the list has had to follow so far. */
  way: number;
}

/** Scrolls a list along with the rows in sight when others come or go above them. */
export function ScrollAlong({ list, way }: ScrollAlongProps): ReactNode {
  const followed = useRef(way);
  useLayoutEffect(() => {
    const view: HTMLElement | undefined = list.current?.getScrollableNode();
    if (view) view.scrollTop += way - followed.current;
    followed.current = way;
  }, [list, way]);
  return null;
}

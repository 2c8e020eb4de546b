import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react';
import type { ScrollView } from 'react-native';

interface ScrollAlongProps {
  list: RefObject<ScrollView | null>;
  /** The sum of all distances by which visible rows have moved so far. */
  way: number;
}

/** Scrolls the list when rows are added or removed above the visible ones, which so stay in place. */
export function ScrollAlong({ list, way }: ScrollAlongProps): ReactNode {
  const followed = useRef(way);
  useLayoutEffect(() => {
    const view: HTMLElement | undefined = list.current?.getScrollableNode();
    if (view) view.scrollTop += way - followed.current;
    followed.current = way;
  }, [list, way]);
  return null;
}

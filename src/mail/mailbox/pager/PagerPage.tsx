import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { setOutOfReach } from '@/platform/keyboardFocus';

interface PagerPageProps {
  isActive: boolean;
  /** The page's index among all pages, drawn or not. */
  place: number;
  pageCount: number;
  children: ReactNode;
}

/** The box of one page. Touches, screen readers and the keyboard reach only the page at rest. */
export function PagerPage({ isActive, place, pageCount, children }: PagerPageProps) {
  const box = useRef<View>(null);
  useLayoutEffect(() => setOutOfReach(box.current, !isActive), [isActive]);
  return (
    <View
      ref={box}
      collapsable={false}
      importantForAccessibility={isActive ? 'auto' : 'no-hide-descendants'}
      style={[
        styles.box,
        {
          left: `${(place / pageCount) * 100}%`,
          width: `${100 / pageCount}%`,
          pointerEvents: isActive ? 'auto' : 'none',
        },
      ]}
    >
      {children}
    </View>
  );
}

/** Lets the browser skip the layout and painting of pages outside the window. */
const skipped = Platform.select({ web: { contentVisibility: 'auto' } as object, default: {} });

const styles = StyleSheet.create({ box: { position: 'absolute', top: 0, bottom: 0, ...skipped } });

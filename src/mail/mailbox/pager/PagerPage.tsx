import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { Platform, StyleSheet, View } from 'react-native';
import { setOutOfReach } from '@/platform/keyboardFocus';

interface PagerPageProps {
  isActive: boolean;
  /** Among all pages, of which only those in use are drawn. */
  place: number;
  pageCount: number;
  children: ReactNode;
}

/** The box of one page. Only the page at rest can be touched, read out or reached by keyboard. */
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

/** A browser passes over the pages that are out of sight, whatever happens on the one in use. */
const skipped = Platform.select({ web: { contentVisibility: 'auto' } as object, default: {} });

const styles = StyleSheet.create({ box: { position: 'absolute', top: 0, bottom: 0, ...skipped } });

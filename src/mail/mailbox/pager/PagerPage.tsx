import { type ReactNode, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { setOutOfReach } from '@/platform/keyboardFocus';

interface PagerPageProps {
  isActive: boolean;
  children: ReactNode;
}

/** The box of one page. Only the page at rest can be touched, read out or reached by keyboard. */
export function PagerPage({ isActive, children }: PagerPageProps) {
  const box = useRef<View>(null);
  useLayoutEffect(() => setOutOfReach(box.current, !isActive), [isActive]);
  return (
    <View
      ref={box}
      collapsable={false}
      importantForAccessibility={isActive ? 'auto' : 'no-hide-descendants'}
      style={[styles.box, { pointerEvents: isActive ? 'auto' : 'none' }]}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ box: { flex: 1 } });

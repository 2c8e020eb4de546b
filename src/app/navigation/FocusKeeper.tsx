import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { keepCoveredLayout } from '@/platform/coveredScreen';
import { keepScreenFocus } from '@/platform/keyboardFocus';

/** A screen to which its user returns as it was: the keyboard's focus where it left, lists where they were. */
export function FocusKeeper({ children }: { children: ReactNode }) {
  const screen = useRef<View>(null);
  const isShown = useIsFocused();
  useLayoutEffect(() => keepCoveredLayout(screen.current, !isShown), [isShown]);
  useEffect(() => (isShown ? keepScreenFocus(screen.current) : undefined), [isShown]);
  return (
    <View ref={screen} style={styles.screen}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });

import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useLayoutEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { keepCoveredLayout } from '@/platform/coveredScreen';
import { keepScreenFocus } from '@/platform/keyboardFocus';

/** Keeps a covered screen as the user left it: the keyboard's focus and the scroll positions return with it. */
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

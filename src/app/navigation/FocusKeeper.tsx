import { useIsFocused } from '@react-navigation/native';
import { type ReactNode, useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { keepScreenFocus } from '@/platform/keyboardFocus';

/** A screen to which the keyboard's focus returns where it left. */
export function FocusKeeper({ children }: { children: ReactNode }) {
  const screen = useRef<View>(null);
  const isShown = useIsFocused();
  useEffect(() => (isShown ? keepScreenFocus(screen.current) : undefined), [isShown]);
  return (
    <View ref={screen} style={styles.screen}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ screen: { flex: 1 } });

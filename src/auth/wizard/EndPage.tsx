import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useNewButtons } from './useNewButtons';

interface EndPageProps {
  /** The button that leads on. */
  footer: ReactNode;
  children: ReactNode;
}

/** The last page of a wizard, with its good news in the middle. */
export function EndPage({ footer, children }: EndPageProps) {
  const newButtons = useNewButtons();
  return (
    <View style={styles.page}>
      <View style={styles.message}>{children}</View>
      <View style={newButtons}>{footer}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  message: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 12 },
});

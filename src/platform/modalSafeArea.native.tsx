import { type ReactNode, useState } from 'react';
import { SafeAreaProvider, useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';

/** A screen that lies over the others measures its own insets, and has those of its first moment until then. */
export function ModalSafeArea({ children }: { children: ReactNode }): ReactNode {
  const insets = useSafeAreaInsets();
  const frame = useSafeAreaFrame();
  const [metricsAtMount] = useState({ insets, frame });
  return <SafeAreaProvider initialMetrics={metricsAtMount}>{children}</SafeAreaProvider>;
}

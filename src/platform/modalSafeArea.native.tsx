import { type ReactNode, useState } from 'react';
import { SafeAreaProvider, useSafeAreaFrame, useSafeAreaInsets } from 'react-native-safe-area-context';

/** A modal screen measures its own insets, which takes a moment. Until then it uses those of the screen below. */
export function ModalSafeArea({ children }: { children: ReactNode }): ReactNode {
  const insets = useSafeAreaInsets();
  const frame = useSafeAreaFrame();
  const [metricsAtMount] = useState({ insets, frame });
  return <SafeAreaProvider initialMetrics={metricsAtMount}>{children}</SafeAreaProvider>;
}

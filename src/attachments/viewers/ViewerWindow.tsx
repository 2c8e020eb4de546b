import { NavigationContext } from '@react-navigation/native';
import { type ReactNode, use, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle } from 'react-native-reanimated';
import { setSystemBarsContent } from '@/platform/systemBars';
import { takeTypedKeys } from '@/platform/typedKeys';
import { useStableCallback } from '@/ui/hooks';
import { Layer, onInterruption, useDialog, useIsCovered, usePresence } from '@/ui/layers';
import { AboveScreens } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';

interface ViewerWindowProps {
  /** For screen readers. */
  label: string;
  /** False when what it shows appears in a way of its own. */
  fadesIn: boolean;
  /** The back button, the Escape key, or another screen that opens. */
  onRequestClose: () => void;
  /** By the names that browsers give the keys. */
  onKey?: (key: string) => void;
  children: ReactNode;
}

/** The whole window for one viewer, above the screens and below the lock page, which makes it unreachable. */
export function ViewerWindow(props: ViewerWindowProps) {
  const navigation = use(NavigationContext);
  const leave = useStableCallback(props.onRequestClose);
  useEffect(() => navigation?.addListener('blur', leave), [navigation, leave]);
  useEffect(() => onInterruption(leave), [leave]);
  return (
    <AboveScreens>
      <Content {...props} />
    </AboveScreens>
  );
}

const nothing = () => {};

function Content({ label, fadesIn, onRequestClose, onKey, children }: ViewerWindowProps) {
  const { colors, isDark } = useTheme();
  const isCovered = useIsCovered();
  const dialog = useDialog({ isActive: !isCovered, onRequestClose });
  const hear = useStableCallback((key: string) => onKey?.(key));
  useEffect(() => takeTypedKeys(dialog.current, hear), [dialog, hear]);
  const presence = usePresence(true, nothing);
  const fade = useAnimatedStyle(() => ({ opacity: fadesIn ? presence.value : 1 }));

  useEffect(() => {
    if (isCovered) return;
    setSystemBarsContent('light', '#000000');
    return () => setSystemBarsContent(isDark ? 'light' : 'dark', colors.bgSurface);
  }, [isCovered, isDark, colors]);

  return (
    <Layer dialog={dialog} isCovered={isCovered} aria-label={label} style={styles.layer}>
      <Animated.View style={[styles.fill, fade]}>{children}</Animated.View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  // As the sheets: above the screens, below menus and alerts.
  layer: { ...StyleSheet.absoluteFill, zIndex: 500, elevation: 500 },
  fill: { flex: 1 },
});

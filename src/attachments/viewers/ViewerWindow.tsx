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
  /** The viewer's name for screen readers. */
  label: string;
  /** False if the content has its own opening animation. */
  fadesIn: boolean;
  /** Called for the back button, the Escape key, and when another screen opens. */
  onRequestClose: () => void;
  /** Called with the key's name in browsers, such as "ArrowLeft". */
  onKey?: (key: string) => void;
  children: ReactNode;
}

/**
 * A layer for one viewer that fills the window, above the screens and below the lock page. While the lock page is up,
 * the viewer can't be reached.
 */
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
  // Like sheets: above the screens, below menus and alerts.
  layer: { ...StyleSheet.absoluteFill, zIndex: 500, elevation: 500 },
  fill: { flex: 1 },
});

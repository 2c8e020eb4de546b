import type { ReactNode } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { KeyboardAwareScrollView } from 'react-native-keyboard-controller';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { KEYBOARD_BOTTOM_OFFSET, KEYBOARD_DISMISS_MODE } from '@/settings/widgets/keyboard';
import { getNavBarClearance } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { ProductLogo } from './ProductLogo';

interface AuthFrameProps {
  /** Without it there is no arrow. */
  onBack?: () => void;
  children: ReactNode;
}

/** Logo and way back over the step that a wizard of the signed-out screens shows. */
export function AuthFrame({ onBack, children }: AuthFrameProps) {
  const { colors } = useTheme();
  const insets = useSafeAreaInsets();
  return (
    <View
      style={[
        styles.screen,
        {
          backgroundColor: colors.bgApp,
          paddingTop: insets.top,
          paddingBottom: getNavBarClearance(insets.bottom),
        },
      ]}
    >
      <View style={styles.header}>
        {onBack && (
          <Pressable
            accessibilityLabel="Back"
            accessibilityRole="button"
            onPress={onBack}
            style={({ pressed }) => [styles.back, pressed && styles.pressed]}
          >
            <Glyph name="chevron-left" />
          </Pressable>
        )}
        <ProductLogo />
      </View>
      <KeyboardAwareScrollView
        alwaysBounceVertical={false}
        bottomOffset={KEYBOARD_BOTTOM_OFFSET}
        contentContainerStyle={styles.content}
        keyboardDismissMode={KEYBOARD_DISMISS_MODE}
        keyboardShouldPersistTaps="handled"
        showsVerticalScrollIndicator={false}
        style={styles.scroll}
      >
        {children}
      </KeyboardAwareScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  header: { height: 56, alignItems: 'center', justifyContent: 'center' },
  back: {
    position: 'absolute',
    left: 4,
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
  },
  pressed: { opacity: 0.6 },
  scroll: { flex: 1 },
  content: {
    flexGrow: 1,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingTop: 24,
    paddingBottom: 16,
  },
});

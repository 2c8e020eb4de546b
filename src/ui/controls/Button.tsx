import type { ReactNode, Ref } from 'react';
import {
  ActivityIndicator,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { BUTTON_SIZES, BUTTON_VARIANTS, type ButtonSize, type ButtonVariant } from './buttonLook';
import { useFittingText } from './useFittingText';

const SMALLEST_LABEL_SCALE = 0.8;

export interface ButtonProps extends Omit<PressableProps, 'children' | 'style'> {
  title: string;
  variant?: ButtonVariant;
  size?: ButtonSize;
  /** The action is under way: the button shows a spinner and can't start it again. */
  loading?: boolean;
  disabled?: boolean;
  fullWidth?: boolean;
  leftIcon?: ReactNode;
  rightIcon?: ReactNode;
  /** The label's colour. The spinner keeps the colour of the variant. */
  textColor?: string;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<View>;
}

export function Button({
  title,
  variant = 'primary',
  size = 'large',
  loading = false,
  disabled = false,
  fullWidth = false,
  leftIcon,
  rightIcon,
  textColor,
  style,
  onPress,
  ...surface
}: ButtonProps) {
  const { colors } = useTheme();
  const { fill, border, ink } = BUTTON_VARIANTS[variant];
  const { fontSize, ...padding } = BUTTON_SIZES[size];
  const label = useFittingText(fontSize, SMALLEST_LABEL_SCALE);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={title}
      aria-busy={loading || undefined}
      {...surface}
      // Not disabled while loading: a disabled button loses the focus, and the Enter key could not press it again.
      disabled={disabled}
      onPress={loading ? undefined : onPress}
      style={({ pressed }) => [
        styles.surface,
        { backgroundColor: fill ? colors[fill] : 'transparent' },
        border && { borderWidth: 1, borderColor: colors[border] },
        padding,
        fullWidth && styles.fullWidth,
        style,
        pressed && !loading && styles.pressed,
        disabled && styles.disabled,
      ]}
    >
      {/* Screen readers get the label from the button itself. Below the spinner the hidden text keeps the button's width. */}
      <View aria-hidden style={[styles.content, loading && styles.unseen]}>
        {leftIcon && <View style={styles.leftIcon}>{leftIcon}</View>}
        <Typography
          {...label}
          variant="body1"
          weight="500"
          color={textColor ?? colors[ink]}
          numberOfLines={1}
          style={[styles.label, { fontSize }]}
        >
          {title}
        </Typography>
        {rightIcon && <View style={styles.rightIcon}>{rightIcon}</View>}
      </View>
      {loading && (
        <View aria-hidden style={styles.spinner}>
          <ActivityIndicator size="small" color={colors[ink]} />
        </View>
      )}
    </Pressable>
  );
}

export default Button;

const styles = StyleSheet.create({
  surface: { alignItems: 'center', justifyContent: 'center', borderRadius: 12, height: 54, outlineOffset: 2 },
  fullWidth: { width: '100%' },
  pressed: { opacity: 0.7 },
  disabled: { opacity: 0.5 },
  content: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    flexShrink: 1,
    maxWidth: '100%',
  },
  unseen: { opacity: 0 },
  spinner: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  label: { flexShrink: 1 },
  leftIcon: { marginRight: 8 },
  rightIcon: { marginLeft: 8 },
});

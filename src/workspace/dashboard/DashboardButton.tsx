/*
 * Adapts the shared button to the dashboard, with a fixed size and a colour for each variant. The
 * caller's style comes last and can still override them.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Button } from '@/ui/controls';
import { useTheme } from '@/ui/theme';

interface DashboardButtonProps {
  title: string;
  onPress: () => void;
  variant?: 'primary' | 'secondary';
  style?: StyleProp<ViewStyle>;
  testID?: string;
}

export function DashboardButton({ variant = 'secondary', style, ...button }: DashboardButtonProps) {
  const { colors } = useTheme();
  const isPrimary = variant === 'primary';
  // These props follow the spread, so they win over it. The title doubles as the accessibility
  // label.
  return (
    <Button
      {...button}
      accessibilityLabel={button.title}
      accessibilityRole="button"
      size="medium"
      style={[styles.button, !isPrimary && { backgroundColor: colors.bgSurfaceHovered }, style]}
      textColor={isPrimary ? undefined : colors.textPrimary}
      variant={variant}
    />
  );
}

/**
 * With the height fixed at 40, vertical padding would only take room from the label.
 */
const styles = StyleSheet.create({ button: { height: 40, borderRadius: 12, paddingVertical: 0 } });

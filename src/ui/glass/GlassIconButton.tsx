import { StyleSheet } from 'react-native';
import { Icon, type IconName } from '../icons';
import { GlassControl } from './GlassControl';

export const GLASS_BUTTON_SIZE = 44;

interface GlassIconButtonProps {
  icon: IconName;
  accessibilityLabel: string;
  onPress: () => void;
  /** Replaces the frosted background. The icon is then white. */
  fill?: string;
  iconSize?: number;
}

/** The round button of headers and sheets, for instance to go back or close. */
export function GlassIconButton({
  icon,
  accessibilityLabel,
  onPress,
  fill,
  iconSize = 22,
}: GlassIconButtonProps) {
  return (
    <GlassControl
      accessibilityLabel={accessibilityLabel}
      nativeFillColor={fill}
      onPress={() => onPress()}
      padding={0}
      style={styles.button}
    >
      <Icon name={icon} size={iconSize} color={fill && '#FFFFFF'} />
    </GlassControl>
  );
}

const styles = StyleSheet.create({
  button: { width: GLASS_BUTTON_SIZE, height: GLASS_BUTTON_SIZE },
});

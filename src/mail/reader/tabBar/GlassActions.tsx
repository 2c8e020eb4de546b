/*
 * Draws the reader's actions on glass, either as a button of its own or as several slots on one
 * capsule. Both forms take `ReaderAction` objects: the label names the button for screen readers,
 * `onPress` goes to the pressable element, and the icon and colour go to `ActionIcon`, so an
 * action looks alike in both.
 */
import { StyleSheet } from 'react-native';
import { Touchable } from '@/ui/controls';
import { GlassControl } from '@/ui/glass';
import { Glyph, type GlyphName } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

export interface ReaderAction {
  /**
   * Also the React key within a group, so two actions of one group must not share a label.
   */
  label: string;
  icon: GlyphName;
  /** Replaces the theme's icon colour. */
  color?: string;
  onPress: () => void;
}

function ActionIcon({ icon, color }: Pick<ReaderAction, 'icon' | 'color'>) {
  const { colors, isDark } = useTheme();
  // An action's own colour wins in both themes. Without one, the dark theme takes plain white.
  return <Glyph name={icon} size={26} color={color ?? (isDark ? colors.staticWhite : colors.iconPrimary)} />;
}

interface GlassActionButtonProps {
  action: ReaderAction;
  /** Shows the label beside the icon, with this padding at both ends. */
  widePadding?: number;
}

export function GlassActionButton({ action, widePadding }: GlassActionButtonProps) {
  // Compared with `undefined`, so a padding of 0 still shows the label.
  const isWide = widePadding !== undefined;
  return (
    <GlassControl
      accessibilityLabel={action.label}
      padding={0}
      onPress={action.onPress}
      style={[styles.button, isWide ? { paddingHorizontal: widePadding } : styles.round]}
    >
      <ActionIcon {...action} />
      {isWide && (
        <Typography weight="500" font="secondary" style={styles.label}>
          {action.label}
        </Typography>
      )}
    </GlassControl>
  );
}

/** Several actions on one capsule. Each is a separate button for keyboard and screen reader, too. */
export function GlassActionGroup({ actions }: { actions: readonly ReaderAction[] }) {
  if (actions.length === 0) return null;
  return (
    <GlassControl isInteractive={false} padding={0} style={styles.capsule}>
      {actions.map((action) => (
        <Touchable
          key={action.label}
          accessibilityLabel={action.label}
          onPress={action.onPress}
          style={styles.slot}
        >
          <ActionIcon {...action} />
        </Touchable>
      ))}
    </GlassControl>
  );
}

const HEIGHT = 48;

/**
 * With a height of 48 the radius is 24, which makes a round button a circle. `round` sets
 * `minWidth` back to 0, as the 48 from `button` would keep it from shrinking in a tight bar.
 */
const styles = StyleSheet.create({
  button: { height: HEIGHT, minWidth: HEIGHT, borderRadius: HEIGHT / 2, flexDirection: 'row', gap: 8 },
  round: { width: HEIGHT, minWidth: 0, flexShrink: 1 },
  label: { fontSize: 15, lineHeight: 20 },
  capsule: { height: HEIGHT, borderRadius: HEIGHT / 2, flexDirection: 'row', gap: 12, paddingHorizontal: 2 },
  slot: { width: HEIGHT, height: HEIGHT, alignItems: 'center', justifyContent: 'center' },
});

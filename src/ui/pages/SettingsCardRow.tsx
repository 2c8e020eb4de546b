import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { isKeyPress } from '@/platform/keyPress';
import { Switch, Touchable } from '../controls';
import { Icon } from '../icons';
import { useTheme } from '../theme';
import { Typography } from '../typography';

export const SETTINGS_TOGGLE_GREEN = '#34C759';

interface SettingsToggle {
  /** Undefined while it isn't known whether it is on. */
  value: boolean | undefined;
  onValueChange: (value: boolean) => void;
  disabled?: boolean;
}

interface SettingsCardRowProps {
  label: string;
  labelColor?: string;
  subtitle?: string;
  /** By default as many as the text needs. Limited where the row shows only the beginning of a long text. */
  subtitleLines?: number;
  onPress?: () => void;
  onLongPress?: () => void;
  /** Ignores presses without changing the look. */
  disabled?: boolean;
  /** Shown at the right end. It replaces the toggle, which replaces value and chevron. */
  right?: ReactNode;
  toggle?: SettingsToggle;
  value?: string;
  showChevron?: boolean;
  leading?: ReactNode;
  /** For a row that is one of several options. */
  isSelected?: boolean;
  testID?: string;
}

export function SettingsCardRow({
  label,
  labelColor,
  subtitle,
  subtitleLines,
  onPress,
  onLongPress,
  disabled = false,
  leading,
  isSelected,
  testID,
  ...trailing
}: SettingsCardRowProps) {
  const { colors } = useTheme();
  const content = (
    <>
      <View style={styles.left}>
        {leading}
        <View style={styles.texts}>
          <Typography numberOfLines={1} color={labelColor}>
            {label}
          </Typography>
          {subtitle ? (
            <Typography numberOfLines={subtitleLines} variant="body2" color={colors.textTertiary}>
              {subtitle}
            </Typography>
          ) : null}
        </View>
      </View>
      <RowEnd label={label} {...trailing} />
    </>
  );
  if (!onPress && !onLongPress) {
    return (
      <View style={styles.row} testID={testID}>
        {content}
      </View>
    );
  }
  return (
    <Touchable
      accessibilityRole={isSelected === undefined ? 'button' : 'radio'}
      aria-checked={isSelected}
      disabled={disabled}
      onLongPress={onLongPress}
      onPress={onPress ?? ((event) => isKeyPress(event) && onLongPress?.())}
      style={styles.row}
      testID={testID}
    >
      {content}
    </Touchable>
  );
}

function RowEnd({
  label,
  right,
  toggle,
  value,
  showChevron = false,
}: Pick<SettingsCardRowProps, 'label' | 'right' | 'toggle' | 'value' | 'showChevron'>) {
  const { colors } = useTheme();
  if (right !== undefined) return right;
  if (toggle && toggle.value === undefined) {
    return <ActivityIndicator accessibilityLabel={`${label}: loading`} color={colors.textSecondary} />;
  }
  if (toggle) {
    return (
      <Switch
        accessibilityLabel={label}
        disabled={toggle.disabled}
        onValueChange={toggle.onValueChange}
        trackColor={{ false: colors.aiOptionFalseBg, true: SETTINGS_TOGGLE_GREEN }}
        value={toggle.value}
      />
    );
  }
  if (value === undefined && !showChevron) return null;
  return (
    <View style={styles.end}>
      {value !== undefined && (
        <Typography align="right" color={colors.textTertiary} numberOfLines={1} style={styles.value}>
          {value}
        </Typography>
      )}
      {showChevron && (
        <Icon name="chevron-right" color={colors.iconSecondary} size={20} style={styles.chevron} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 48,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  left: { flexDirection: 'row', alignItems: 'center', flexShrink: 1, gap: 12 },
  texts: { flexShrink: 1 },
  // Doesn't shrink, so that long texts leave space for the chevron.
  end: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 4,
    minWidth: 20,
  },
  value: { flexShrink: 1 },
  // Makes up for the icon's empty edge, so that the point of the chevron lines up with switches and badges.
  chevron: { flexShrink: 0, marginRight: -6 },
});

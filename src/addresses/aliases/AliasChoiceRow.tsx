/*
 * Draws selectable rows with a check mark. The alias row turns a record, an optional obstacle and
 * a dimming flag into the texts, avatar and disabled state of the plain row, while selection and
 * press handling pass straight through. Neither component keeps state: the caller owns the
 * selection and hands it back as `isSelected`.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { AliasRecord } from '../types';
import { Badge } from './Badge';

/** Marks an address that is switched off. */
export const DEACTIVATED = 'Deactivated';

interface ChoiceRowProps {
  leading: ReactNode;
  title: string;
  badge?: string;
  subtitle: string;
  isSelected: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/** A row with a check mark, in a list where several can be chosen. */
export function ChoiceRow({
  leading,
  title,
  badge,
  subtitle,
  isSelected,
  disabled,
  onPress,
}: ChoiceRowProps) {
  const { colors } = useTheme();
  // The spoken label joins the parts that aren't empty, so a missing badge leaves no stray comma:
  // "Work", no badge and "In use" become "Work, In use".
  return (
    <Touchable
      accessibilityLabel={[title, badge, subtitle].filter(Boolean).join(', ')}
      accessibilityRole="checkbox"
      aria-checked={isSelected}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.row,
        isSelected && { backgroundColor: colors.staticVioletTransparent2 },
        disabled && styles.disabled,
      ]}
    >
      {leading}
      <View style={styles.texts}>
        <View style={styles.title}>
          <Typography numberOfLines={1} style={styles.name}>
            {title}
          </Typography>
          {badge && <Badge text={badge} />}
        </View>
        <Typography color={colors.textTertiary} numberOfLines={1} variant="body2">
          {subtitle}
        </Typography>
      </View>
      {isSelected && <Glyph name="check" size={20} />}
    </Touchable>
  );
}

interface AliasChoiceRowProps extends Pick<ChoiceRowProps, 'isSelected' | 'onPress'> {
  alias: AliasRecord;
  /** Says why the address can't be chosen; the row is disabled. */
  obstacle?: string;
  /**
   * Affects the avatar only. The caller decides what it stands for, so it may differ from
   * `alias.active` and from the disabled state.
   */
  isDimmed: boolean;
}

export function AliasChoiceRow({ alias, obstacle, isDimmed, ...choice }: AliasChoiceRowProps) {
  // `||` and not `??`, so that an empty name falls back to the address as well.
  const title = alias.name || alias.address;
  // An obstacle takes the place of the address in the subtitle. The row is disabled for any
  // string, even an empty one, so pass `undefined` when nothing stands in the way.
  return (
    <ChoiceRow
      {...choice}
      badge={alias.active ? undefined : DEACTIVATED}
      disabled={obstacle !== undefined}
      leading={<Avatar isInactive={isDimmed} name={title} />}
      subtitle={obstacle ?? alias.address}
      title={title}
    />
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 60,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  disabled: { opacity: 0.5 },
  texts: { flex: 1 },
  title: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  name: { flexShrink: 1 },
});

/*
 * Draws the rows of the list of addresses. `FilterRow` is the general one: an icon, a title, an
 * optional check mark and an optional element at the end. `AliasRow` builds on it for one alias,
 * adding the type icon and a "more" button that hands its own view to the caller.
 */
import { type ReactNode, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { AliasRecord } from '../../types';
import { AliasTypeIcon } from '../AliasTypeIcon';

const LONG_PRESS_MS = 300;

interface FilterRowProps {
  icon: ReactNode;
  title: string;
  /** Set for rows that filter the mailbox: whether it shows this address's mail. Other rows are plain buttons. */
  isSelected?: boolean;
  /**
   * Adds the check mark and is independent of `isSelected`, which changes the background and the
   * weight of the title. `AliasRow` doesn't offer it, so a selected alias is highlighted without a
   * check mark.
   */
  isMarked?: boolean;
  onPress: () => void;
  onLongPress?: () => void;
  /** A button at the end of the row. */
  end?: ReactNode;
}

/**
 * `end` is placed beside the touchable area and not inside it, so a press on it isn't also a press
 * on the row. The role depends on whether `isSelected` was given at all: false makes an unchecked
 * radio button, while undefined makes a plain button without a checked state.
 */
export function FilterRow({ icon, title, isSelected, isMarked, onPress, onLongPress, end }: FilterRowProps) {
  const { colors } = useTheme();
  return (
    <View style={[styles.row, isSelected && { backgroundColor: colors.bgSurfaceHovered }]}>
      <Touchable
        accessibilityRole={isSelected === undefined ? 'button' : 'radio'}
        aria-checked={isSelected}
        delayLongPress={LONG_PRESS_MS}
        onLongPress={onLongPress}
        onPress={onPress}
        style={styles.press}
      >
        <View style={styles.icon}>{icon}</View>
        <Typography numberOfLines={1} style={styles.title} weight={isSelected ? '700' : '400'}>
          {title}
        </Typography>
        {isMarked && <Glyph name="check" size={20} />}
      </Touchable>
      {end}
    </View>
  );
}

interface AliasRowProps {
  alias: AliasRecord;
  /** Its position in the list. */
  place: number;
  isSelected: boolean;
  onPress: () => void;
  onLongPress: () => void;
  /**
   * Gets the view of the button so that the caller can measure where it is on the screen and place
   * a menu there.
   */
  onMorePress: (button: View | null) => void;
}

/**
 * What is left in `row` (`isSelected`, `onPress` and `onLongPress`) goes to `FilterRow` unchanged.
 * `place` only reaches the icon, as its index.
 */
export function AliasRow({ alias, place, onMorePress, ...row }: AliasRowProps) {
  const more = useRef<View>(null);
  return (
    <FilterRow
      {...row}
      end={
        <Touchable
          ref={more}
          accessibilityLabel={`More for ${alias.address}`}
          hitSlop={8}
          onPress={() => onMorePress(more.current)}
          style={styles.more}
        >
          <Glyph name="ellipsis" size={20} style={styles.upright} />
        </Touchable>
      }
      icon={<AliasTypeIcon alias={alias} index={place} />}
      title={alias.address}
    />
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', borderRadius: 16 },
  press: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 52,
    paddingHorizontal: 8,
  },
  icon: { width: 28, alignItems: 'center' },
  title: { flex: 1 },
  more: { width: 32, height: 32, marginRight: 8, alignItems: 'center', justifyContent: 'center' },
  upright: { transform: [{ rotate: '90deg' }] },
});

/*
 * Shows the toolbar's buttons for when nothing is selected: filter and search on the left, compose
 * on the right. The message filter and the selected alias come from the store and decide the
 * layout: if either is set, the round filter button grows into a pill that names what is applied,
 * and compose shrinks to its icon to make room. Search is left to the parent through a callback,
 * while the filter sheet and the composer are opened from here.
 */
import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { hasMessageFilters } from '@/mail/lists/messageList';
import { Paths } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { GlassControl } from '@/ui/glass';
import { useContentWidth } from '@/ui/hooks';
import { Glyph } from '@/ui/icons';
import { presentSheet, SheetName } from '@/ui/sheets';
import { Typography } from '@/ui/typography';
import { getFilteredLabel } from '../header/headerTexts';
import { ToolbarControl, useToolbarIconColor } from './ToolbarControl';
import { CONTROL_GAP, CONTROL_HEIGHT } from './toolbarGeometry';

/** In a narrower window, such as a magnified page, the button shows only its icon. */
const ROOM_FOR_WORD = 320;
const DISC = '#0091FF';
const ACCENT = '#0088FF';

/**
 * Needs nothing from the component, so it lives outside and stays the same function in every
 * render.
 */
const openFilter = () => void presentSheet(SheetName.Filter);

/**
 * The memo skips a render only while onSearchPress stays the same function; the store, theme and
 * width hooks still cause their own.
 */
export const MailButtons = memo(function MailButtons({ onSearchPress }: { onSearchPress: () => void }) {
  const color = useToolbarIconColor();
  const navigation = useNavigation();
  const filter = useAppSelector((state) => state.message.filter);
  const alias = useAppSelector((state) => state.alias.selected);
  // An alias counts as a filter by itself, even when no message filter is set.
  const isFiltered = hasMessageFilters(filter) || alias !== null;
  // The comparison is strict: a width of 320 still shows the word, 319 does not.
  const isNarrow = useContentWidth() < ROOM_FOR_WORD;
  const compose = () => navigation.navigate(Paths.Composer, { mode: 'new' });
  return (
    <>
      <View style={[styles.group, isFiltered && styles.wide]}>
        {isFiltered ? (
          <FilteredPill label={getFilteredLabel(filter, alias)} onPress={openFilter} />
        ) : (
          <ToolbarControl icon="lines-filter" label="Filter" onPress={openFilter} />
        )}
        <ToolbarControl icon="search" label="Search" onPress={onSearchPress} />
      </View>
      {isFiltered || isNarrow ? (
        <ToolbarControl icon="plus" label="Compose" onPress={compose} />
      ) : (
        <GlassControl accessibilityLabel="Compose" padding={0} onPress={compose} style={styles.compose}>
          <Glyph name="plus" size={22} color={color} />
          <Typography weight="500" color={color}>
            Compose
          </Typography>
        </GlassControl>
      )}
    </>
  );
});

/**
 * An empty label leaves out the second line, so the pill then holds the word "Filtered" alone.
 */
function FilteredPill({ label, onPress }: { label: string; onPress: () => void }) {
  return (
    <GlassControl accessibilityLabel="Filtered" padding={0} onPress={onPress} style={styles.pill}>
      <View style={styles.disc}>
        <Glyph name="lines-filter" size={22} color="#FFFFFF" />
      </View>
      <View style={styles.lines}>
        <Typography variant="caption" weight="600" numberOfLines={1}>
          Filtered
        </Typography>
        {label !== '' && (
          <Typography variant="caption" color={ACCENT} numberOfLines={1} style={styles.label}>
            {label}
          </Typography>
        )}
      </View>
      <Glyph name="chevron-down" size={14} color={ACCENT} />
    </GlassControl>
  );
}

/**
 * The disc is 42 in a pill of 48, which leaves 3 above and below, the same as the pill's left
 * padding. The minWidth of 0 on the wide group, the pill and its lines lets long labels be cut
 * short instead of pushing the other buttons out of the row.
 */
const styles = StyleSheet.create({
  group: { flexDirection: 'row', gap: CONTROL_GAP },
  wide: { flex: 1, minWidth: 0, marginRight: CONTROL_GAP },
  compose: { height: CONTROL_HEIGHT, flexDirection: 'row', gap: 8, paddingLeft: 16, paddingRight: 20 },
  pill: {
    height: CONTROL_HEIGHT,
    flexShrink: 1,
    minWidth: 0,
    flexDirection: 'row',
    gap: 8,
    paddingLeft: 3,
    paddingRight: 14,
  },
  disc: {
    width: 42,
    height: 42,
    borderRadius: 21,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: DISC,
  },
  lines: { flexShrink: 1, minWidth: 0 },
  label: { maxWidth: 160 },
});

/*
 * Shows up to two chips above the member list, one for the order and one for the filter, each
 * opening a context menu. The toolbar keeps no choice itself: the current order and filter come in
 * as props, and a new choice goes out through the callbacks. Menus report plain string ids, which
 * are checked against the known presets and filters before a change is passed on.
 */
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { Glyph, type GlyphName } from '@/ui/icons';
import { type ContextMenuItem, useContextMenu, useMenuAnchor } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { MemberActivityFilter } from '../../types';
import { USERS_LIST_COPY } from './listTexts';
import {
  findMembersSortPreset,
  formatMembersFilterLabel,
  getMembersSortPresetById,
  isMemberActivityFilter,
  MEMBERS_FILTER_LABELS,
  MEMBERS_FILTER_ORDER,
  MEMBERS_SORT_PRESETS,
} from './listView';
import type { MembersCounters, MembersSort } from './sortAndFilter';

interface MembersToolbarProps {
  sort: MembersSort;
  showSort: boolean;
  onSortChange: (sort: MembersSort) => void;
  filter: MemberActivityFilter;
  /**
   * Shown in two forms: with one deleted member, the menu entry reads 'Deleted users · 1' and the
   * chip, if that filter is in use, 'Deleted (1)'.
   */
  counters: MembersCounters;
  showFilter: boolean;
  onFilterChange: (filter: MemberActivityFilter) => void;
}

/** The menus for order and filter. */
export function MembersToolbar({
  sort,
  showSort,
  onSortChange,
  filter,
  counters,
  showFilter,
  onFilterChange,
}: MembersToolbarProps) {
  // An empty bar would still be a child of the list's header and add its gap there.
  if (!showSort && !showFilter) return null;
  // A sort that matches no preset yields the preset by name, so the chip has a label and one entry
  // is marked as selected in any case.
  const preset = findMembersSortPreset(sort);
  return (
    <View style={styles.bar}>
      {showSort && (
        <MenuChip
          glyph="sort"
          hint={USERS_LIST_COPY.sortMenuLabel}
          items={MEMBERS_SORT_PRESETS.map(({ id, label }) => ({
            id,
            title: label,
            selected: id === preset.id,
          }))}
          label={preset.chipLabel}
          onSelect={(id) => {
            // The menu knows only ids, so the sort is looked up again; an unknown id changes
            // nothing.
            const chosen = getMembersSortPresetById(id);
            if (chosen) onSortChange(chosen.sort);
          }}
          testID="workspace-users-sort"
        />
      )}
      {showFilter && (
        <MenuChip
          glyph="lines-filter"
          hint={USERS_LIST_COPY.filterMenuLabel}
          items={MEMBERS_FILTER_ORDER.map((id) => ({
            id,
            title: `${MEMBERS_FILTER_LABELS[id]} · ${counters[id]}`,
            selected: id === filter,
          }))}
          label={formatMembersFilterLabel(filter, counters)}
          onSelect={(id) => {
            // Narrows the string to a filter; other ids are dropped.
            if (isMemberActivityFilter(id)) onFilterChange(id);
          }}
          testID="workspace-users-filter"
        />
      )}
    </View>
  );
}

interface MenuChipProps {
  glyph: GlyphName;
  label: string;
  /** The menu's accessible name. */
  hint: string;
  items: readonly ContextMenuItem[];
  onSelect: (id: string) => void;
  testID: string;
}

/**
 * A press yields the chip's anchor, and the menu opens there with the items the toolbar built
 * while drawing. Their marks and counts are therefore as fresh as the chip's own label.
 */
function MenuChip({ glyph, label, hint, items, onSelect, testID }: MenuChipProps) {
  const { colors } = useTheme();
  const menu = useContextMenu();
  const { button, press } = useMenuAnchor((anchor) => menu.show({ anchor, items, onSelect }));
  return (
    <Touchable
      ref={button}
      accessibilityHint={hint}
      accessibilityLabel={label}
      hitSlop={4}
      onPress={press}
      style={[styles.chip, { backgroundColor: colors.bgSurface }]}
      testID={testID}
    >
      <Glyph name={glyph} color={colors.iconSecondary} size={18} />
      <Typography numberOfLines={1} variant="body2" weight="500">
        {label}
      </Typography>
      <Glyph name="chevron-down" color={colors.iconSecondary} size={16} />
    </Touchable>
  );
}

const styles = StyleSheet.create({
  bar: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 12,
    borderRadius: 20,
  },
});

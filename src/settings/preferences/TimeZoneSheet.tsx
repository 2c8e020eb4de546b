/*
 * Lets the user pick a time zone from a long list and confirm it. The outer component owns the
 * sheet and scrolls to the current zone once it is open; the inner one holds the choice and draws
 * header and rows. A tap on a row changes only the local choice, which reaches the owner through
 * onApply. Closing is also left to the owner, after a save or on "Back".
 */
import { type Ref, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { CHOICE_KEYS, getChoiceKeys } from '@/platform/listKeys';
import { Touchable } from '@/ui/controls';
import { GlassIconButton } from '@/ui/glass';
import { PageSheet } from '@/ui/pages';
import {
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  type BottomSheetHandle,
  BottomSheetHeader,
  SheetFlatList,
  type SheetFlatListHandle,
} from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getCityName, type TimeZoneGroup } from './timeZones';

const APPLY_BLUE = '#0088FF';
/**
 * Used by both the row style and getItemLayout, which must agree. Row 10, for example, starts 600
 * below the header's space; if the real height differed, scrolling to an index would miss its row.
 */
const ROW_HEIGHT = 60;

interface TimeZoneListProps {
  groups: readonly TimeZoneGroup[];
  timezone: string;
  /** Resolves once the service has answered. */
  onApply: (timezone: string) => Promise<void>;
  /**
   * Called by the back button, without sending the pending choice.
   */
  onRequestClose: () => void;
}

export function TimeZoneSheet({ ref, ...page }: TimeZoneListProps & { ref: Ref<BottomSheetHandle> }) {
  const { groups, timezone } = page;
  const list = useRef<SheetFlatListHandle>(null);
  // Scrolling works only once the sheet is open.
  const showMarked = () => {
    // Searches all zones of a group, because the account may hold one that isn't the first.
    const index = groups.findIndex(({ cities }) => cities.includes(timezone));
    // Skips -1, when no group has the zone, and 0, which is at the top anyway. The value 0.5 puts
    // the row in the middle of the view.
    if (index > 0) list.current?.scrollToIndex({ index, viewPosition: 0.5, animated: false });
  };
  return (
    <PageSheet ref={ref} title="Timezone" onDidPresent={showMarked}>
      <TimeZoneList {...page} list={list} />
    </PageSheet>
  );
}

/** The chosen zone is sent when the user taps "Apply". */
function TimeZoneList({
  list,
  groups,
  timezone,
  onApply,
  onRequestClose,
}: TimeZoneListProps & { list: Ref<SheetFlatListHandle> }) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  const scrollY = useSharedValue(0);
  // Starts with the account's zone. A later change of the prop doesn't replace what the user has
  // picked.
  const [pending, setPending] = useState(timezone);
  const [isApplying, setApplying] = useState(false);
  // While this waits, the spinner stands in place of the button, so the same choice can't be sent
  // twice. If the save fails and the sheet stays open, the button returns.
  const apply = async () => {
    setApplying(true);
    await onApply(pending);
    setApplying(false);
  };
  return (
    <>
      <BottomSheetHeader
        placement="overlay"
        scrollY={scrollY}
        title="Timezone"
        left={<GlassIconButton icon="back" accessibilityLabel="Back" onPress={onRequestClose} />}
        right={
          isApplying ? (
            <ActivityIndicator color={APPLY_BLUE} style={styles.progress} />
          ) : (
            <GlassIconButton
              icon="apply"
              accessibilityLabel="Apply timezone"
              fill={APPLY_BLUE}
              onPress={() => void apply()}
            />
          )
        }
      />
      <View {...CHOICE_KEYS} accessibilityLabel="Timezone" accessibilityRole="radiogroup" style={styles.list}>
        <SheetFlatList
          ref={list}
          contentContainerStyle={{ paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP, paddingBottom: bottom + 24 }}
          data={groups}
          getItemLayout={(_groups, index) => ({
            index,
            length: ROW_HEIGHT,
            offset: BOTTOM_SHEET_HEADER_CONTENT_TOP + index * ROW_HEIGHT,
          })}
          keyExtractor={({ label }) => label}
          renderItem={({ item: { utc, cities } }) => {
            // Matches the whole group: with 'Etc/UTC' pending, the row of 'UTC' is marked. A tap
            // stores the first zone, which is there because generateTimeZoneGroups puts the
            // group's name first.
            const isMarked = cities.includes(pending);
            return (
              <Touchable
                {...getChoiceKeys(isMarked)}
                accessibilityRole="radio"
                aria-checked={isMarked}
                onPress={() => setPending(cities[0]!)}
                style={[styles.row, isMarked && { backgroundColor: colors.staticVioletTransparent2 }]}
              >
                <Typography>{`UTC${utc}`}</Typography>
                <Typography variant="body2" color={colors.textSecondary}>
                  {getCityName(cities[0]!)}
                </Typography>
              </Touchable>
            );
          }}
          scrollY={scrollY}
          showsVerticalScrollIndicator={false}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  list: { flex: 1 },
  row: { height: ROW_HEIGHT, justifyContent: 'center', paddingHorizontal: 24 },
  progress: { width: 44 },
});

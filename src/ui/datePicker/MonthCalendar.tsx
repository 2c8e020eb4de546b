/*
 * Draws one month as rows of seven places and reports what the user presses. It keeps neither the
 * month nor the selection: both come from the parent, and the picture changes only when the parent
 * answers a callback with new properties. Days are passed as DayText throughout, so the selection,
 * today and the limits are all checked by comparing texts.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '../controls';
import { Glyph } from '../icons';
import { getUnchosenColor, useTheme } from '../theme';
import { Typography } from '../typography';
import { type DayText, getLocalDateFromCalendarString, getWeeks, moveMonth, toDayText } from './calendarDays';
import { MONTH_NAMES, WEEKDAY_NAMES } from './dayNames';

interface MonthCalendarProps {
  /** Any day of the month to show. */
  month: DayText;
  /**
   * May lie in another month than the one shown. Then no day is marked.
   */
  selected: DayText;
  /**
   * Both limits are inclusive, and undefined sets none.
   */
  min?: DayText;
  max?: DayText;
  /**
   * Gets the first day of the neighbouring month: from "2026-03-31" the left arrow reports
   * "2026-02-01".
   */
  onMonthChange: (month: DayText) => void;
  onDayPress: (day: DayText) => void;
}

/** The calendar of one month, with arrows to the months before and after it. */
export function MonthCalendar({ month, selected, min, max, onMonthChange, onDayPress }: MonthCalendarProps) {
  const theme = useTheme();
  const { colors } = theme;
  const [today] = useState(() => toDayText(new Date()));
  const shown = getLocalDateFromCalendarString(month);
  const title = `${MONTH_NAMES[shown.getMonth()]} ${shown.getFullYear()}`;

  // Takes the month and year of the label from the title, so it must be called only with days of
  // the month shown.
  const renderDay = (day: DayText) => {
    const isSelected = day === selected;
    // Comparing texts works because months and days are padded with zeros: "2026-03-09" sorts
    // before "2026-03-10".
    const isOutside = (min !== undefined && day < min) || (max !== undefined && day > max);
    const date = Number(day.slice(-2));
    // The order matters: a selected day keeps the text colour that belongs to its filled
    // background even outside the limits, and today stands out only if it can be chosen.
    const color = isSelected
      ? colors.buttonPrimaryText
      : isOutside
        ? getUnchosenColor(theme)
        : day === today
          ? colors.textLink
          : colors.textPrimary;
    return (
      <Touchable
        accessibilityLabel={`${date} ${title}`}
        // For the phone's screen reader. In a browser buttons have no selected state.
        accessibilityState={{ selected: isSelected, disabled: isOutside }}
        aria-current={isSelected || undefined}
        disabled={isOutside}
        onPress={() => onDayPress(day)}
        style={[styles.day, isSelected && { backgroundColor: colors.buttonPrimary }]}
      >
        <Typography align="center" color={color}>
          {date}
        </Typography>
      </Touchable>
    );
  };

  // The arrows also lead to months beyond the limits, where the days are disabled. An empty place
  // is still drawn for null, so that the first of the month stands below its weekday.
  return (
    <View style={[styles.card, { backgroundColor: colors.bgSurfaceHovered }]}>
      <View style={styles.heading}>
        <Touchable
          accessibilityLabel="Previous month"
          onPress={() => onMonthChange(moveMonth(month, -1))}
          style={styles.arrow}
        >
          <Glyph name="chevron-left" color={colors.iconPrimary} />
        </Touchable>
        <Typography accessibilityLiveRegion="polite" weight="600">
          {title}
        </Typography>
        <Touchable
          accessibilityLabel="Next month"
          onPress={() => onMonthChange(moveMonth(month, 1))}
          style={styles.arrow}
        >
          <Glyph name="chevron-right" color={colors.iconPrimary} />
        </Touchable>
      </View>
      <View aria-hidden style={[styles.week, styles.weekdays]}>
        {WEEKDAY_NAMES.map((name) => (
          <Typography
            key={name}
            variant="caption"
            align="center"
            color={colors.textTertiary}
            style={styles.place}
          >
            {name.slice(0, 3)}
          </Typography>
        ))}
      </View>
      {getWeeks(month).map((week, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a week is identified by its position
        <View key={index} style={styles.week}>
          {week.map((day, weekday) => (
            <View key={WEEKDAY_NAMES[weekday]} style={styles.place}>
              {day && renderDay(day)}
            </View>
          ))}
        </View>
      ))}
    </View>
  );
}

/**
 * The weekday names and the days share the style "place", whose equal widths keep the columns in
 * line. The radius of a day is half its size, which makes the mark a circle.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 16, padding: 8 },
  heading: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  arrow: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  week: { flexDirection: 'row' },
  weekdays: { marginBottom: 4 },
  place: { flex: 1, alignItems: 'center' },
  day: { width: 40, height: 40, borderRadius: 20, justifyContent: 'center' },
});

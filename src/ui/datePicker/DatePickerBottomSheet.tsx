/*
 * Lets the user pick one calendar day in a bottom sheet and hands it to the caller as an ISO text
 * with a time of day. The parent opens and closes the sheet through the ref. One state holds the
 * chosen day and the month on view, and MonthCalendar's callbacks replace both together. The
 * caller hears nothing until a button is pressed, so an unconfirmed choice is dropped at the next
 * present().
 */
import { memo, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '../controls';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '../sheets';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import {
  combineDayAndTime,
  getLocalDateFromCalendarString,
  getSafeInitialDate,
  isValidDate,
  toDayText,
} from './calendarDays';
import { writeDay } from './dayNames';
import { MonthCalendar } from './MonthCalendar';

export interface DatePickerHandle {
  /** Opens with the initial date selected, even if the user chose another one before without confirming it. */
  present: () => void;
  /** Resolves when the sheet has closed. */
  dismiss: () => Promise<void>;
}

interface DatePickerBottomSheetProps {
  ref?: Ref<DatePickerHandle>;
  title: string;
  /** The chosen day gets the time of day of this date. */
  initialDate: string;
  minDate?: Date;
  maxDate?: Date;
  clearable?: boolean;
  /**
   * Gets the moment in UTC, so the date part of the text can differ from the local day that was
   * pressed.
   */
  onDateSelect: (iso: string) => void;
  onDateClear?: () => void;
}

/**
 * Drops the time, so the day of the limit itself can still be chosen. An invalid date would become
 * "0NaN-NaN-NaN", which sorts before "2026-03-05" and as a maximum would disable that day.
 */
const toLimit = (date: Date | undefined) => (isValidDate(date) ? toDayText(date) : undefined);

/** The sheet in which the user chooses a day. */
export const DatePickerBottomSheet = memo(function DatePickerBottomSheet({
  ref,
  title,
  initialDate,
  minDate,
  maxDate,
  clearable = false,
  onDateSelect,
  onDateClear,
}: DatePickerBottomSheetProps) {
  const { colors } = useTheme();
  const sheet = useRef<BottomSheetHandle>(null);
  const getStart = () => {
    const day = toDayText(getSafeInitialDate(initialDate, minDate));
    return { day, month: day };
  };
  // getStart runs here for the first rendering only. A later initialDate takes effect when
  // present() calls it again.
  const [{ day, month }, setShown] = useState(getStart);
  const dismiss = async () => sheet.current?.dismiss();
  // Without a dependency list the handle is renewed after each rendering, so present() reads the
  // current initialDate and minDate.
  useImperativeHandle(ref, () => ({
    present: () => {
      setShown(getStart());
      void sheet.current?.present();
    },
    dismiss,
  }));

  // The day comes from the state, the time from initialDate. With a minimum of 09:15 on the chosen
  // day and a former time of 08:00, the caller gets 09:15. If the day can't be read, the sheet
  // stays open and nothing is reported.
  const set = () => {
    const date = combineDayAndTime(day, initialDate, minDate);
    if (!date) return;
    onDateSelect(date.toISOString());
    void dismiss();
  };
  const selected = getLocalDateFromCalendarString(day);
  return (
    <BottomSheetComponent ref={sheet} detents={AS_HIGH_AS_CONTENT} accessibilityLabel={title}>
      <View style={styles.content}>
        <View>
          <Typography accessibilityRole="header" weight="600" style={styles.title}>
            {title}
          </Typography>
          <Typography accessibilityLiveRegion="polite" color={colors.textSecondary}>
            {isValidDate(selected) ? writeDay(selected) : ''}
          </Typography>
        </View>
        <MonthCalendar
          month={month}
          selected={day}
          min={toLimit(minDate)}
          max={toLimit(maxDate)}
          onMonthChange={(next) => setShown({ day, month: next })}
          onDayPress={(next) => setShown({ day: next, month: next })}
        />
        <View style={styles.buttons}>
          <Button title="Set date" fullWidth onPress={set} />
          {clearable && (
            <Button
              title="Clear date"
              variant="secondary"
              fullWidth
              onPress={() => {
                onDateClear?.();
                void dismiss();
              }}
            />
          )}
        </View>
      </View>
    </BottomSheetComponent>
  );
});
DatePickerBottomSheet.displayName = 'DatePickerBottomSheet';

const styles = StyleSheet.create({
  content: { paddingHorizontal: 16, paddingVertical: 24, gap: 20 },
  title: { fontSize: 24, lineHeight: 30 },
  buttons: { gap: 8 },
});

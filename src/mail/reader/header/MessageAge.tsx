/*
 * Renders an age as bare text, in the user's time zone if known, and renews it as time passes.
 */
import { useAppSelector } from '@/store/hooks';
import { type DateInput, formatMobileShortTimestamp } from '@/ui/dates';
import { useAsOfNow } from '@/ui/hooks';

/** How long ago a message arrived. */
export function MessageAge({ date }: { date: DateInput }) {
  const timeZone = useAppSelector(({ user }) => user.data?.timezone);
  return useAsOfNow(() => formatMobileShortTimestamp(date, timeZone));
}

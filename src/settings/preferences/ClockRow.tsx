import { useEffect, useMemo, useState } from 'react';
import type { UserProfile } from '@/accounts/types';
import { SettingsCardRow } from '@/ui/pages';
import { createClockText } from './clockText';

interface ClockRowProps {
  timeFormat: UserProfile['timeFormat'];
  timeZone: string;
}

/** Apart from the page, which need not be drawn with every second. */
export function ClockRow({ timeFormat, timeZone }: ClockRowProps) {
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const ticking = setInterval(() => setNow(new Date()), 1000);
    return () => clearInterval(ticking);
  }, []);
  const write = useMemo(() => createClockText(timeFormat, timeZone), [timeFormat, timeZone]);
  return <SettingsCardRow label="Date & Time" value={write(now)} />;
}

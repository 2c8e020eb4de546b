import { useEffect, useMemo, useState } from 'react';
import { StyleSheet } from 'react-native';
import type { UserProfile } from '@/accounts/types';
import { SettingsCardRow } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { createClockText } from './clockText';

interface ClockRowProps {
  timeFormat: UserProfile['timeFormat'];
  timeZone: string;
}

/** Apart from the page, which need not be drawn with every second. */
export function ClockRow({ timeFormat, timeZone }: ClockRowProps) {
  const { colors } = useTheme();
  const [now, setNow] = useState(() => new Date());
  useEffect(() => {
    const ticking = setInterval(() => setNow(new Date()), 1000);
    return () => clearInterval(ticking);
  }, []);
  const write = useMemo(() => createClockText(timeFormat, timeZone), [timeFormat, timeZone]);
  return (
    <SettingsCardRow
      label="Date & Time"
      right={
        <Typography align="right" color={colors.textTertiary} style={styles.text}>
          {write(now)}
        </Typography>
      }
    />
  );
}

// Long texts wrap. With digits of one width they do so at every second or at none.
const styles = StyleSheet.create({ text: { flex: 1, fontVariant: ['tabular-nums'] } });

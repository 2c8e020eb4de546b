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

/** A component of its own, so that the page isn't redrawn every second. */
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

// Digits of equal width keep a long text from wrapping differently every second.
const styles = StyleSheet.create({ text: { flex: 1, fontVariant: ['tabular-nums'] } });

/*
 * Lays out the people and the time of a message as labelled rows. The addresses come from the
 * props, while time zone and clock format come from the user in the store. The time is formatted
 * through `useAsOfNow`, as its wording may depend on the present.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Person } from '@/mail/records';
import { useAppSelector } from '@/store/hooks';
import { formatMobileFullTimestamp } from '@/ui/dates';
import { useAsOfNow } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getRecipientName, joinUnbroken } from './recipientNames';

interface MessageDetailsProps {
  from: Person;
  to: readonly Person[];
  /**
   * An empty `cc` or `bcc` leaves out its row, whereas "To:" appears even without recipients.
   */
  cc: readonly Person[];
  bcc: readonly Person[];
  date: string;
}

/** The sender, all recipients and the time of a message. */
export function MessageDetails({ from, to, cc, bcc, date }: MessageDetailsProps) {
  const { colors } = useTheme();
  const timeZone = useAppSelector(({ user }) => user.data?.timezone);
  // Until the user's data is there, the time is shown in the 12-hour format.
  const timeFormat = useAppSelector(({ user }) => user.data?.timeFormat ?? '12h');
  const time = useAsOfNow(() => formatMobileFullTimestamp(date, timeFormat, timeZone));
  // A sender whose name equals the address is shown once, not twice. Each "To:" recipient has a
  // line of its own that is cut at the edge, while the Cc and Bcc names run on as one text that
  // may wrap.
  return (
    <View style={styles.rows}>
      <Row label="From:">
        {/* Always shows the address: a sender can choose any name. */}
        <Typography selectable style={styles.text}>
          {from.name !== from.address && `${from.name} `}
          <Typography color={colors.textTertiary} style={styles.text}>
            {from.address}
          </Typography>
        </Typography>
      </Row>
      <Row label="To:">
        {to.map((person, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a message may name one address twice
          <Typography key={place} numberOfLines={1} selectable style={styles.text}>
            {`${getRecipientName(person)} `}
            <Typography color={colors.textTertiary} style={styles.text}>
              {`(${person.address})`}
            </Typography>
          </Typography>
        ))}
      </Row>
      {cc.length > 0 && (
        <Row label="Cc:">
          <Typography selectable style={styles.text}>
            {joinUnbroken(cc)}
          </Typography>
        </Row>
      )}
      {bcc.length > 0 && (
        <Row label="Bcc:">
          <Typography selectable style={styles.text}>
            {joinUnbroken(bcc)}
          </Typography>
        </Row>
      )}
      <Row label="Time:">
        <Typography style={styles.text}>{time}</Typography>
      </Row>
    </View>
  );
}

function Row({ label, children }: { label: string; children: ReactNode }) {
  const { colors } = useTheme();
  return (
    <View style={styles.row}>
      <Typography color={colors.textSecondary} style={[styles.text, styles.label]}>
        {label}
      </Typography>
      <View style={styles.value}>{children}</View>
    </View>
  );
}

/**
 * The labels have a fixed width, so all values begin at the same 54 points: 46 for the label and 8
 * for its margin. `minWidth: 0` lets a value become narrower than its content, so a long address
 * doesn't push the row wider.
 */
const styles = StyleSheet.create({
  rows: { paddingBottom: 4 },
  row: { flexDirection: 'row', marginBottom: 8 },
  text: { fontSize: 14, lineHeight: 20 },
  label: { width: 46, marginRight: 8 },
  value: { flex: 1, minWidth: 0 },
});

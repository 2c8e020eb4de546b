/*
 * Draws the row with the folder's title, which opens the folders, and the user's avatar, which
 * opens the profile sheet. While the title is pending, a blank bar takes its place and the profile
 * button stays usable. The folder's name and count come in as props; the user's name is read here.
 */
import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Paths } from '@/navigation/paths';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { presentSheet, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useUserIdentity } from '../main/useUserIdentity';

interface TitleRowProps {
  title: string;
  /** Unread messages; 0 shows no number. */
  mailboxTotal: number;
  isTitlePending: boolean;
}

/**
 * The props are plain values, so the memo skips a redraw of the header that leaves title, count
 * and pending state as they were.
 */
export const TitleRow = memo(function TitleRow({ title, mailboxTotal, isTitlePending }: TitleRowProps) {
  const { colors } = useTheme();
  const navigation = useNavigation();
  const { userName } = useUserIdentity();
  return (
    <View style={styles.row}>
      {isTitlePending ? (
        <View style={[styles.pending, { backgroundColor: colors.bgSurfaceHovered }]} />
      ) : (
        <Touchable
          accessibilityLabel={mailboxTotal > 0 ? `${title}, ${mailboxTotal} unread` : title}
          accessibilityHint="Opens your folders"
          onPress={() => navigation.navigate(Paths.Folders)}
          style={styles.title}
        >
          <Typography variant="title" weight="700" font="secondary" numberOfLines={1} style={styles.name}>
            {title}
          </Typography>
          {mailboxTotal > 0 && (
            // The title's own font has digits like a typewriter's.
            <Typography variant="title" weight="500" color={colors.textTertiary}>
              {mailboxTotal}
            </Typography>
          )}
          <Glyph name="chevron-right" size={20} color="#BFBFBF" />
        </Touchable>
      )}
      <Touchable accessibilityLabel="Profile" hitSlop={4} onPress={openProfile}>
        <Avatar name={userName} sharedTransitionTag="avatar" />
      </Touchable>
    </View>
  );
});

/**
 * Outside the component, so that each render passes the same function; `void` drops the promise,
 * since nothing here waits for the sheet.
 */
const openProfile = () => void presentSheet(SheetName.Profile);

/**
 * The name gives way first: shrinking with `minWidth: 0` cuts a long title to one line while
 * count, arrow and avatar keep their size.
 */
const styles = StyleSheet.create({
  row: { height: 42, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  pending: { width: 132, height: 28, borderRadius: 8 },
  title: { flexShrink: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
});

import { Pressable, StyleSheet, View } from 'react-native';
import { getFolderDisplayName } from '@/mail/store/folderModel';
import { Avatar } from '@/ui/avatar';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { HeaderProps } from '../types';

type TitleRowProps = Pick<
  HeaderProps,
  'mailboxName' | 'mailboxTotal' | 'isTitlePending' | 'onTitlePress' | 'onProfilePress' | 'userName'
>;

export function TitleRow({
  mailboxName,
  mailboxTotal,
  isTitlePending,
  onTitlePress,
  onProfilePress,
  userName,
}: TitleRowProps) {
  const { colors } = useTheme();
  const title = getFolderDisplayName(mailboxName);
  return (
    <View style={styles.row}>
      {isTitlePending ? (
        <View style={[styles.pending, { backgroundColor: colors.bgSurfaceHovered }]} />
      ) : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={mailboxTotal > 0 ? `${title}, ${mailboxTotal} unread` : title}
          accessibilityHint="Opens your folders"
          onPress={onTitlePress}
          style={({ pressed }) => [styles.title, pressed && styles.pressed]}
        >
          <Typography variant="title" weight="700" font="secondary" numberOfLines={1} style={styles.name}>
            {title}
          </Typography>
          {mailboxTotal > 0 && (
            <Typography
              variant="title"
              weight="500"
              font="secondary"
              color={colors.textTertiary}
              style={styles.count}
            >
              {mailboxTotal}
            </Typography>
          )}
          <Glyph name="chevron-right" size={20} color="#BFBFBF" />
        </Pressable>
      )}
      <Pressable
        accessibilityRole="button"
        accessibilityLabel="Profile"
        hitSlop={4}
        onPress={onProfilePress}
        style={({ pressed }) => pressed && styles.pressed}
      >
        <Avatar name={userName} sharedTransitionTag="avatar" />
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { height: 42, flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  pending: { width: 132, height: 28, borderRadius: 8 },
  title: { flexShrink: 1, minWidth: 0, flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
  // Set closer, a 1 and a 4 of this font run into each other.
  count: { fontVariant: ['tabular-nums'] },
  pressed: { opacity: 0.7 },
});

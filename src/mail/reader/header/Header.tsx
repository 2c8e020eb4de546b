import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Skeleton } from '@/ui/controls';
import { GlassControl } from '@/ui/glass';
import { useContentWidth } from '@/ui/hooks';
import { Glyph, Icon } from '@/ui/icons';
import type { MenuAnchor } from '@/ui/menu';
import { useMenuAnchor } from '@/ui/menu';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { HeaderSubject } from './HeaderSubject';
import { SummarizeButton } from './SummarizeButton';
import { getShownSubject } from './subjectFold';

const MOST_SHOWN = 99;
/** In a narrower window, such as a magnified page, the button has no label, so that the menu has room. */
const ROOM_FOR_LABEL = 320;

interface HeaderProps {
  paddingTop: number;
  /** Unread messages of the folder that the back button leads to. */
  mailboxCount?: number;
  subject: string;
  encryptionType?: string | null;
  onBackPress: () => void;
  /**
   * Called without an anchor when the button's position can't be measured. Without this function there is no menu
   * button.
   */
  onMenuPress?: (anchor?: MenuAnchor) => void;
  /** "plus" shows the button that summarises the message. */
  aiMode?: 'none' | 'plus';
  onSummarizePress?: () => void;
  /** The user has not used the button yet, so it has a label. */
  summarizeIntroVisible?: boolean;
  summarizeLoading?: boolean;
  isLoading?: boolean;
}

/** The header of an open message: the back button, the menu and the subject. */
export const Header = memo(function Header({
  paddingTop,
  mailboxCount = 0,
  subject,
  encryptionType = null,
  onBackPress,
  onMenuPress,
  aiMode = 'none',
  onSummarizePress,
  summarizeIntroVisible = false,
  summarizeLoading = false,
  isLoading = false,
}: HeaderProps) {
  const { colors } = useTheme();
  const hasRoomForLabel = useContentWidth() >= ROOM_FOR_LABEL;
  const text = getShownSubject(subject, encryptionType);
  return (
    <View style={[styles.band, { backgroundColor: colors.bgSurface, paddingTop }]}>
      <View style={styles.buttons}>
        <GlassControl accessibilityLabel="Back" padding={0} onPress={onBackPress} style={styles.back}>
          <Icon name="back" size={26} color={colors.textPrimary} />
          {mailboxCount > 0 && (
            <View style={[styles.count, { backgroundColor: colors.textPrimary }]}>
              <Typography weight="600" color={colors.bgSurface} style={styles.number}>
                {Math.min(mailboxCount, MOST_SHOWN)}
              </Typography>
            </View>
          )}
        </GlassControl>
        <View style={styles.right}>
          {aiMode === 'plus' && onSummarizePress && !isLoading && (
            <SummarizeButton
              onPress={onSummarizePress}
              isLabelled={summarizeIntroVisible && hasRoomForLabel}
              isLoading={summarizeLoading}
            />
          )}
          {onMenuPress && <MenuButton onPress={onMenuPress} />}
        </View>
      </View>
      {isLoading ? (
        <Skeleton loading width="80%" height={28} style={styles.placeholder} />
      ) : (
        text !== '' && <HeaderSubject key={text} text={text} />
      )}
    </View>
  );
});

const MenuButton = memo(function MenuButton({ onPress }: { onPress: (anchor?: MenuAnchor) => void }) {
  const { colors, isDark } = useTheme();
  const menu = useMenuAnchor(onPress);
  return (
    <GlassControl
      ref={menu.button}
      accessibilityLabel="More actions"
      padding={0}
      onPress={menu.press}
      style={styles.round}
    >
      <Glyph name="ellipsis" size={26} color={isDark ? colors.staticWhite : colors.iconPrimary} />
    </GlassControl>
  );
});

const SIZE = 44;

const styles = StyleSheet.create({
  band: {
    gap: 13,
    paddingHorizontal: 16,
    paddingBottom: 16,
    marginBottom: 4,
    borderBottomLeftRadius: 24,
    borderBottomRightRadius: 24,
  },
  buttons: { flexDirection: 'row', justifyContent: 'space-between' },
  right: { flexDirection: 'row', gap: 12 },
  back: {
    height: SIZE,
    minWidth: SIZE,
    borderRadius: SIZE / 2,
    flexDirection: 'row',
    gap: 2,
    paddingHorizontal: 8,
  },
  count: { width: 24, height: 24, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  number: { fontSize: 14, lineHeight: 18 },
  round: { width: SIZE, height: SIZE, borderRadius: SIZE / 2 },
  placeholder: { marginBottom: 8 },
});

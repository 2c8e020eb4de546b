/*
 * Draws an avatar, lays a check over it when the row is selected and adds a shield at its corner
 * when the message is encrypted. The parts are siblings in a fragment, so they are positioned
 * within the caller's view.
 */
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

interface RowAvatarProps {
  name: string;
  isDraft: boolean;
  isEncrypted: boolean;
  isSelected: boolean;
}

/**
 * MailRowItem also computes the left edge of its texts from this.
 */
export const AVATAR_SIZE = 56;
/**
 * Leaves a rim of 2 around the shield of 16.
 */
const BADGE_SIZE = 20;

export function RowAvatar({ name, isDraft, isEncrypted, isSelected }: RowAvatarProps) {
  const { colors } = useTheme();
  return (
    <>
      <Avatar
        name={name}
        size={AVATAR_SIZE}
        letterStyle={styles.character}
        hideLetter={isSelected}
        isDraft={isDraft}
      />
      {isSelected && (
        <View style={[styles.cover, { backgroundColor: colors.overlayBackdrop }]}>
          <Glyph name="check" size={28} color={colors.staticWhite} />
        </View>
      )}
      {isEncrypted && (
        <View
          style={[styles.badge, { backgroundColor: isSelected ? colors.bgSurfaceHovered : colors.bgSurface }]}
        >
          <Glyph name="shield-check" size={16} color={colors.staticVioletToNeon} />
        </View>
      )}
    </>
  );
}

/**
 * The cover has no offsets and so begins where the avatar does. The badge's offsets count from the
 * outer edges of the caller's view, its padding included.
 */
const styles = StyleSheet.create({
  character: { fontSize: 28, lineHeight: 32 },
  cover: {
    position: 'absolute',
    width: AVATAR_SIZE,
    height: AVATAR_SIZE,
    borderRadius: AVATAR_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  badge: {
    position: 'absolute',
    right: -2,
    bottom: -2,
    width: BADGE_SIZE,
    height: BADGE_SIZE,
    borderRadius: BADGE_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

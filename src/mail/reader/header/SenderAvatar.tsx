/*
 * Shows the sender's avatar and, if there is a press handler, makes it the checkbox that selects
 * the message. The selected state comes from the parent; nothing is stored here.
 */
import { StyleSheet, View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

interface SenderAvatarProps {
  name: string;
  isSelected: boolean;
  /** Selects the message or takes it out of the selection. */
  onPress?: () => void;
}

export function SenderAvatar({ name, isSelected, onPress }: SenderAvatarProps) {
  const { colors } = useTheme();
  // The letter is hidden when selected, since the cover is translucent and the letter would show
  // through behind the check mark.
  const avatar = <Avatar name={name} size={SIZE} hideLetter={isSelected} />;
  if (!onPress) return avatar;
  return (
    <Touchable
      accessibilityRole="checkbox"
      accessibilityLabel={`Select message from ${name}`}
      aria-checked={isSelected}
      onPress={onPress}
    >
      {avatar}
      {isSelected && (
        <View style={[styles.cover, { backgroundColor: colors.staticVioletTransparent }]}>
          <Glyph name="check" size={28} color={colors.staticWhite} />
        </View>
      )}
    </Touchable>
  );
}

/**
 * Also sets the cover's radius, 48 / 2 = 24, so that the cover is a circle.
 */
const SIZE = 48;

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    borderRadius: SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});

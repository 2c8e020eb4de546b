/*
 * Shows avatars for a range of names, then the variants of the avatar, and finally two clipped
 * boxes of text with a fading band at the top or bottom edge.
 */
import { View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import { EdgeBlur } from '@/ui/edgeFade';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * The first characters differ in kind: upper and lower case, accented, Cyrillic, a digit, and an
 * emoji that takes two UTF-16 units, so cutting off one unit would split it. Each name is also a
 * React key, so the list must stay free of duplicates.
 */
const names = [
  'Anna',
  'Bob',
  'Alice',
  'alice',
  'Jonathan',
  'Élodie',
  'Ümit',
  'Дмитрий',
  '7 dwarfs',
  '🦊',
  'Zoe',
  'Kim',
];

export function AvatarSection() {
  const { colors } = useTheme();
  return (
    <>
      <View style={{ flexDirection: 'row', flexWrap: 'wrap', gap: 12 }}>
        {names.map((name) => (
          <Avatar key={name} name={name} />
        ))}
        <Avatar name="Inactive" isInactive />
        <Avatar name="Draft" isDraft />
        <Avatar name="Checked" hideLetter />
        <Avatar name="Icon" customIcon={<Glyph name="reply" color="#FFFFFF" size={20} />} />
        <Avatar name="Square" borderRadius={10} size={56} letterStyle={{ fontSize: 28, lineHeight: 34 }} />
        <Avatar name="Moves" sharedTransitionTag="avatar" />
      </View>
      {(['top', 'bottom'] as const).map((edge) => (
        <View key={edge} style={{ height: 120, overflow: 'hidden' }}>
          <Typography>
            Scrolling content fades out under fixed controls: a band at the bottom of a list where a floating
            button sits, and at the top of a sheet under its header. The band lets every touch through.
          </Typography>
          <EdgeBlur edge={edge} fallbackColor={colors.bgApp} />
        </View>
      ))}
    </>
  );
}

import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { DIAGONAL, SafeLinearGradient } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { getFirstCharacter } from './firstCharacter';
import { draftGradientColors, type GradientPair } from './gradients';
import { useGradient } from './useGradient';

const MovingGradient = Animated.createAnimatedComponent(SafeLinearGradient);

export interface AvatarProps {
  /** Of a person or address; it chooses the colours and the letter. */
  name: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
  /** Ties the avatar to the one with the same tag on the next screen. */
  sharedTransitionTag?: string;
  letterStyle?: StyleProp<TextStyle>;
  customLetter?: string;
  hideLetter?: boolean;
  /** Stands in the place of the letter. */
  customIcon?: ReactNode;
  borderRadius?: number;
  isInactive?: boolean;
  isDraft?: boolean;
  customColors?: GradientPair;
}

function AvatarView({
  name,
  size = 40,
  style,
  sharedTransitionTag,
  letterStyle,
  customLetter,
  hideLetter = false,
  customIcon,
  borderRadius = size / 2,
  isInactive = false,
  isDraft = false,
  customColors,
}: AvatarProps) {
  const theme = useTheme();
  const nameColors = useGradient(name);
  const inactiveColor = theme.colors.bgSurfaceHovered;
  const colors =
    customColors ??
    (isInactive ? [inactiveColor, inactiveColor] : isDraft ? draftGradientColors : nameColors);
  // White would not be seen on the light fill of an inactive avatar.
  const letterColor = isInactive && !customColors ? theme.colors.textTertiary : theme.colors.textAvatar;
  const letter = hideLetter ? '' : (customLetter ?? getFirstCharacter(name));

  const disc = {
    colors,
    ...DIAGONAL,
    style: [styles.centred, { width: size, height: size, borderRadius }],
    children:
      customIcon ??
      (letter !== '' && (
        <Typography color={letterColor} font="secondary" style={[styles.letter, letterStyle]} weight="600">
          {letter}
        </Typography>
      )),
  };
  return (
    <View aria-hidden style={[styles.centred, { width: size, height: size }, style]}>
      {sharedTransitionTag ? (
        <MovingGradient {...disc} sharedTransitionTag={sharedTransitionTag} />
      ) : (
        <SafeLinearGradient {...disc} />
      )}
    </View>
  );
}

/**
 * A picture of a name that stands beside it: screen readers pass it over. Every row of long lists has one, so it is drawn
 * again only when its own properties change.
 */
export const Avatar = memo(AvatarView);

const styles = StyleSheet.create({
  centred: { alignItems: 'center', justifyContent: 'center' },
  letter: { fontSize: 20, lineHeight: 28 },
});

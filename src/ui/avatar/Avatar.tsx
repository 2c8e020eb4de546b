import { memo, type ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import Animated from 'react-native-reanimated';
import { DIAGONAL, SafeLinearGradient } from '../controls';
import { useTheme } from '../theme';
import { Typography } from '../typography';
import { getFirstCharacter } from './firstCharacter';
import { draftGradientColors, type GradientPair, useGradient } from './gradients';

const MovingGradient = Animated.createAnimatedComponent(SafeLinearGradient);

interface AvatarProps {
  /** A person's name or address. It decides about the colours and the letter. */
  name: string;
  size?: number;
  style?: StyleProp<ViewStyle>;
  /** The avatar with the same tag on the next screen takes its place with an animation. */
  sharedTransitionTag?: string;
  letterStyle?: StyleProp<TextStyle>;
  customLetter?: string;
  hideLetter?: boolean;
  /** Shown instead of the letter. */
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
  // White can't be seen on the light background of an inactive avatar.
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

/** Screen readers skip it, because the name stands beside it. Every row of a long list has one, so it is memoized. */
export const Avatar = memo(AvatarView);

const styles = StyleSheet.create({
  centred: { alignItems: 'center', justifyContent: 'center' },
  letter: { fontSize: 20, lineHeight: 28 },
});

/*
 * Draws text in a named size, with the face, colour and letter spacing worked out from the props
 * and the theme. The font and weight choose a face name, getLook turns the result into a shared
 * style, and the size comes from the type scale. The caller's style is applied last, so it wins
 * over both.
 */
import type { Ref } from 'react';
import { StyleSheet, Text, type TextProps, type TextStyle } from 'react-native';
import { shortenInMiddle } from '@/platform/middleEllipsis';
import { useTheme } from '../theme';
import {
  getInterFontName,
  getUncutSansFontName,
  type TypographyFont,
  type TypographyWeight,
} from './fontFaces';

const typeScale = StyleSheet.create({
  body1: { fontSize: 17, lineHeight: 22 },
  description: { fontSize: 16, lineHeight: 21 },
  body2: { fontSize: 14, lineHeight: 20 },
  button: { fontSize: 16, lineHeight: 24 },
  caption: { fontSize: 12, lineHeight: 16 },
  h1: { fontSize: 28, lineHeight: 34 },
  h2: { fontSize: 26, lineHeight: 41 },
  h3: { fontSize: 20, lineHeight: 26 },
  title: { fontSize: 34, lineHeight: 41 },
});

export type TypographyVariant = keyof typeof typeScale;

interface TypographyProps extends TextProps {
  variant?: TypographyVariant;
  weight?: TypographyWeight;
  font?: TypographyFont;
  color?: string;
  align?: TextStyle['textAlign'];
  ref?: Ref<Text>;
}

/** The few styles that nearly all texts of a long list share. */
const looks = new Map<string, TextStyle>();

/**
 * Equal arguments give the same style object, also across components. Entries stay for the life of
 * the module, which suits values from a small set.
 */
function getLook(
  color: string,
  textAlign: TextStyle['textAlign'],
  fontFamily: string,
  letterSpacing: number,
) {
  // Each value that goes into the style must be part of this key, or texts that differ only in
  // that value would share one look.
  const name = `${color} ${textAlign} ${fontFamily} ${letterSpacing}`;
  const known = looks.get(name);
  if (known) return known;
  const { look } = StyleSheet.create({ look: { color, textAlign, fontFamily, letterSpacing } });
  looks.set(name, look);
  return look;
}

/**
 * The component for all texts. The font face alone sets the weight, so that no platform makes it bolder a second time.
 */
export function Typography({
  variant = 'body1',
  weight = '400',
  font = 'primary',
  color,
  align = 'left',
  allowFontScaling = false,
  style,
  ...text
}: TypographyProps) {
  const { colors } = useTheme();
  const isSecondary = font === 'secondary';
  // An empty colour falls back to the theme's, just as a missing one does.
  const look = getLook(
    color || colors.textPrimary,
    align,
    isSecondary ? getUncutSansFontName(weight) : getInterFontName(weight),
    isSecondary && variant === 'h2' ? -1.04 : 0,
  );
  // The children given here replace those in the spread props, so text with a middle ellipsis is
  // shortened before it is drawn.
  return (
    <Text {...text} allowFontScaling={allowFontScaling} style={[look, typeScale[variant], style]}>
      {text.ellipsizeMode === 'middle' ? shortenInMiddle(text.children) : text.children}
    </Text>
  );
}

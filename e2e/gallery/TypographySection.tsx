/*
 * Prints samples of both fonts: first each variant at one weight, then each weight without a
 * variant. The weight lines mix Latin, Cyrillic and Greek letters with an arrow and a currency
 * sign, so a glyph missing from a font stands out.
 */
import { View } from 'react-native';
import { Typography, type TypographyVariant } from '@/ui/typography';

const variants: TypographyVariant[] = [
  'title',
  'h1',
  'h2',
  'h3',
  'body1',
  'description',
  'body2',
  'button',
  'caption',
];
/**
 * The const assertion keeps these as literal strings, where a plain array would widen to string.
 */
const weights = ['300', '400', '500', '600', '700'] as const;

export function TypographySection() {
  return (
    <>
      {(['primary', 'secondary'] as const).map((font) => (
        <View key={font} style={{ gap: 4 }}>
          {variants.map((variant) => (
            <Typography key={variant} variant={variant} font={font} weight="600">
              {variant} Quiet and precise 0123
            </Typography>
          ))}
          {weights.map((weight) => (
            <Typography key={weight} weight={weight} font={font}>
              {weight} Größe, Привет, Γειά, Łódź → €
            </Typography>
          ))}
        </View>
      ))}
    </>
  );
}

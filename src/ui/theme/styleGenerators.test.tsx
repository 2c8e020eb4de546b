/*
 * Checks the generated style maps of both variants: first their keys and counts, then the content
 * of single styles.
 */
import { expect, test } from 'vitest';
import { darkColors, lightColors } from './colorTokens';
import { getVariantTheme } from './variantTheme';

test('style maps hold the scales and every colour of their variant, in order', () => {
  const light = getVariantTheme('default');
  const dark = getVariantTheme('dark');

  expect(Object.keys(light.colors)).toEqual(Object.keys(lightColors));
  expect(Object.entries(dark.colors)).toEqual(Object.entries(darkColors));
  // Six sizes, 144 light colours and the four static styles.
  expect(Object.keys(light.fonts)).toHaveLength(6 + 144 + 4);
  // The dark variant has 146 colours. The 20 are two radii with five stems each and two widths
  // with five stems each.
  expect(Object.keys(dark.borders)).toHaveLength(146 + 20);
  // Fifteen stems, each with six steps.
  expect(Object.keys(light.gutters)).toHaveLength(90);
  // A colour that only the dark variant defines gets no style in the light one.
  expect(light.backgrounds).not.toHaveProperty('badgePinkToGreenBg');
  expect(dark.backgrounds.badgePinkToGreenBg).toEqual({ backgroundColor: 'rgba(13, 241, 137, 0.14)' });
});

test('a style sets the properties that its name promises', () => {
  const { borders, fonts, gutters } = getVariantTheme('default');
  expect(fonts.size_32).toEqual({ fontSize: 32 });
  expect(fonts.textLink).toEqual({ color: '#767BED' });
  expect(gutters.marginVertical_80).toEqual({ marginVertical: 80 });
  expect(borders.roundedBottom_16).toEqual({ borderBottomLeftRadius: 16, borderBottomRightRadius: 16 });
  expect(borders.wTop_2).toEqual({ borderTopWidth: 2 });
});

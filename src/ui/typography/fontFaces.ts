/**
 * Translates a font and weight into the name of a font face. Each font has its own table, and a
 * weight without an entry there gets the regular face.
 */
export type TypographyFont = 'primary' | 'secondary';
export type TypographyWeight = '300' | '400' | '500' | '600' | '700' | 'medium' | 'semibold' | 'bold';

const interFaces = new Map<unknown, string>([
  ['300', 'Inter_18pt-Light'],
  ['500', 'Inter_18pt-Medium'],
  ['600', 'Inter_18pt-SemiBold'],
  ['700', 'Inter_18pt-Bold'],
]);

const uncutSansFaces = new Map<unknown, string>([
  ['500', 'UncutSansMedium'],
  ['medium', 'UncutSansMedium'],
  ['600', 'UncutSansSemibold'],
  ['semibold', 'UncutSansSemibold'],
  ['700', 'UncutSansBold'],
  ['bold', 'UncutSansBold'],
]);

/**
 * The weight '400' has no entry and reaches the regular face through the fallback.
 */
export function getInterFontName(weight?: TypographyWeight): string {
  return interFaces.get(weight) ?? 'Inter_18pt-Regular';
}

/**
 * Here '300' falls back too, so it looks the same as '400'.
 */
export function getUncutSansFontName(weight?: TypographyWeight): string {
  return uncutSansFaces.get(weight) ?? 'UncutSansRegular';
}

export { getUncutSansFontName, type TypographyFont, type TypographyWeight } from './fontFaces';
export { FONT_STRATEGIES, fonts, getCurrentFontStrategy, logAvailableFonts } from './fontStrategy';
export { Typography, type TypographyProps, type TypographyVariant } from './Typography';

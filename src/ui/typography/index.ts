export { getUncutSansFontName } from './fontFaces';
export { FONT_STRATEGIES, fonts, getCurrentFontStrategy, logAvailableFonts } from './fontStrategy';
export { Typography, type TypographyVariant } from './Typography';

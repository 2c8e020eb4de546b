export { getUncutSansFontName, type TypographyFont, type TypographyWeight } from './fontFaces';
export { Typography, type TypographyProps, type TypographyVariant } from './Typography';

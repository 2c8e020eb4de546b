/** How a font weight is selected: in one variable file, by one face for each weight, or by the name of the family. */
export const FONT_STRATEGIES = { VARIABLE: 'variable', SPECIFIC: 'specific', FAMILY: 'family' } as const;

type FontStrategy = (typeof FONT_STRATEGIES)[keyof typeof FONT_STRATEGIES];

/** Each face is installed as its own family, so that all platforms find it by name. */
export const getCurrentFontStrategy = (): FontStrategy => FONT_STRATEGIES.FAMILY;

/** Can list the device's fonts for diagnosis. Does nothing in releases. */
export const logAvailableFonts = (): void => {};

/** The names inside the font files. Texts select their face by `fontFaces`. */
export const fonts = {
  primary: {
    family: 'Inter-VariableFont',
    regular: 'Inter_18pt-Regular',
    medium: 'Inter_18pt-Medium',
    semibold: 'Inter_18pt-SemiBold',
    bold: 'Inter_18pt-Bold',
  },
  secondary: {
    family: 'UncutSans-Rg',
    regular: 'UncutSans-Rg',
    medium: 'UncutSans-Md',
    semibold: 'UncutSans-SmBd',
    bold: 'UncutSans-Bd',
  },
} as const;

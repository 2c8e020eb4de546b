/** How a weight can be chosen: within one variable file, by one face for each weight, or by the family's name. */
export const FONT_STRATEGIES = { VARIABLE: 'variable', SPECIFIC: 'specific', FAMILY: 'family' } as const;

export type FontStrategy = (typeof FONT_STRATEGIES)[keyof typeof FONT_STRATEGIES];

/** Every face is installed as a family of its own, so that each platform finds it by name. */
export const getCurrentFontStrategy = (): FontStrategy => FONT_STRATEGIES.FAMILY;

/** A place for a diagnosis to list what a device has installed; releases list nothing. */
export const logAvailableFonts = (): void => {};

/** What the font files call themselves inside; texts choose their face by `fontFaces`. */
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

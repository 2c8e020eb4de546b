/*
 * Describes the light theme as the complete base and the dark one as a set of colours laid over
 * it. `mergeVariant` joins the two into a configuration of one shape, from which the styles are
 * generated.
 */
import { DarkTheme, DefaultTheme, type Theme as NavigationTheme } from '@react-navigation/native';
import { darkColors, lightColors, type ThemeColors } from './colorTokens';

/** The variants beside the light one, which is the base configuration. */
export const Variant = { DARK: 'dark' } as const;

/**
 * "default" has no entry in `config.variants`, because it is the base itself.
 */
export type VariantName = 'default' | typeof Variant.DARK;

type ColorSection = Record<string, string>;
type NavigationColors = NavigationTheme['colors'];

/** The colours of one variant, in the form that the style generators need. */
export interface VariantConfiguration {
  backgrounds: ThemeColors;
  borders: { colors: ThemeColors; radius: readonly number[]; widths: readonly number[] };
  colors: ThemeColors;
  fonts: { colors: ThemeColors; sizes: readonly number[] };
  gutters: readonly number[];
  navigationColors: NavigationColors;
}

/**
 * The spread comes first, so the application's five colours replace the stock ones and the others
 * remain.
 */
function navigationColors(stock: NavigationTheme, colors: ThemeColors): NavigationColors {
  return {
    ...stock.colors,
    background: colors.bgApp,
    border: colors.borderDividerStroke,
    card: colors.bgSurface,
    primary: colors.textLink,
    text: colors.textPrimary,
  };
}

/**
 * Serves both as font sizes and as gutters, so a new step adds styles to both. `as const` keeps
 * the literal numbers, from which the names such as `size_32` are typed.
 */
const sizes = [12, 16, 24, 32, 40, 80] as const;

export const config = {
  backgrounds: lightColors,
  borders: { colors: lightColors, radius: [4, 16], widths: [1, 2] },
  colors: lightColors,
  fonts: { colors: lightColors, sizes },
  gutters: sizes,
  navigationColors: navigationColors(DefaultTheme, lightColors),
  variants: {
    dark: {
      backgrounds: darkColors,
      borders: { colors: darkColors },
      colors: darkColors,
      fonts: { colors: darkColors },
      navigationColors: navigationColors(DarkTheme, darkColors),
    },
  },
} as const;

/**
 * Keys of the override win, and keys that it lacks keep the base value. Spreading undefined adds
 * nothing, so the result is then a plain copy of the base. The cast is not checked: the caller's
 * expected type decides `Section`.
 */
function overlay<Section extends ColorSection>(base: ColorSection, override: ColorSection | undefined) {
  return { ...base, ...override } as Section;
}

/** Combines a variant's colours with the base configuration. The sizes are the same in all variants. */
export function mergeVariant(variant: VariantName): VariantConfiguration {
  // Undefined for the light variant, which makes each overlay below return the base colours.
  const override = variant === 'default' ? undefined : config.variants[variant];
  return {
    backgrounds: overlay(config.backgrounds, override?.backgrounds),
    borders: { ...config.borders, colors: overlay(config.borders.colors, override?.borders.colors) },
    colors: overlay(config.colors, override?.colors),
    fonts: { ...config.fonts, colors: overlay(config.fonts.colors, override?.fonts.colors) },
    gutters: config.gutters,
    navigationColors: overlay(config.navigationColors, override?.navigationColors),
  };
}

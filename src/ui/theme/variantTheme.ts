/*
 * Assembles the complete theme of a variant from the merged configuration, the generated styles
 * and the layout, and keeps it for later calls. The provider adds the user's choice to this part.
 */
import { DarkTheme, DefaultTheme, type Theme as NavigationTheme } from '@react-navigation/native';
import { mergeVariant, type VariantName } from './config';
import { layout } from './layout';
import {
  generateBackgrounds,
  generateBorderColors,
  generateBorderRadius,
  generateBorderWidths,
  generateFontColors,
  generateFontSizes,
  generateGutters,
  staticBackgroundStyles,
  staticBorderStyles,
  staticFontStyles,
  staticGutterStyles,
} from './styleGenerators';

/**
 * Runs once per variant through `getVariantTheme`, because it creates hundreds of style objects.
 */
function buildVariantTheme(variant: VariantName) {
  const configuration = mergeVariant(variant);
  const isDark = variant === 'dark';
  // Built before the result, since `buttonCircle` below reuses entries of `fonts` and
  // `backgrounds`. In each of these spreads a later map wins over an earlier one with the same
  // name.
  const fonts = { ...generateFontSizes(), ...generateFontColors(configuration), ...staticFontStyles };
  const backgrounds = { ...generateBackgrounds(configuration), ...staticBackgroundStyles };
  // The stock theme fills the fields that are not set here. The colours already contain the stock
  // ones, so they can replace the whole section.
  const navigationTheme: NavigationTheme = {
    ...(isDark ? DarkTheme : DefaultTheme),
    dark: isDark,
    colors: configuration.navigationColors,
  };
  return {
    backgrounds,
    borders: {
      ...generateBorderColors(configuration),
      ...generateBorderRadius(),
      ...generateBorderWidths(),
      ...staticBorderStyles,
    },
    colors: configuration.colors,
    fonts,
    gutters: { ...generateGutters(configuration), ...staticGutterStyles },
    layout,
    variant,
    components: {
      buttonCircle: {
        ...layout.justifyCenter,
        ...layout.itemsCenter,
        ...backgrounds.purple100,
        ...fonts.gray400,
        borderRadius: 35,
        height: 64,
        width: 64,
      },
      circle250: { borderRadius: 140, height: 250, width: 250 },
    },
    isDark,
    navigationTheme,
  };
}

export type VariantTheme = ReturnType<typeof buildVariantTheme>;

/**
 * Lives as long as the module and holds one entry per variant at most. Callers share these
 * objects, so they must not be changed, and the memoized value in `ThemeProvider` relies on their
 * identity.
 */
const built = new Map<VariantName, VariantTheme>();

/**
 * The part of the theme that depends only on the variant. Built at its first use; later calls return the same objects.
 */
export function getVariantTheme(variant: VariantName): VariantTheme {
  let theme = built.get(variant);
  if (!theme) {
    theme = buildVariantTheme(variant);
    built.set(variant, theme);
  }
  return theme;
}

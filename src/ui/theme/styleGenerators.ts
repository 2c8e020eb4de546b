/*
 * Turns the configuration into maps of small style objects, which components pick by name. Two
 * helpers do the work: one makes a style for each colour, the other a style for each pairing of a
 * stem with a step of a scale. Colours differ between variants and come in as an argument, while
 * font sizes, radii and border widths are read from the base configuration. The static maps hold
 * styles that depend on neither.
 */
import type { TextStyle, ViewStyle } from 'react-native';
import type { ColorName, ThemeColors } from './colorTokens';
import { config, type VariantConfiguration } from './config';

/**
 * Taken from the literal steps in `config`, so a new step there extends the style names known to
 * the type checker.
 */
type Size = (typeof config.gutters)[number];
type Radius = (typeof config.borders.radius)[number];
type Width = (typeof config.borders.widths)[number];

/** One style for each colour, which sets a single property. */
type ColorStyles<Property extends string> = {
  [Name in ColorName]: Record<Property, NonNullable<ThemeColors[Name]>>;
};

/** One style for each step of a size scale, named `stem_step`. */
type ScaleStyles<Stem extends string, Step extends number, Style> = Record<`${Stem}_${Step}`, Style>;

/**
 * For example, "color" with `{ textLink: '#767BED' }` gives `{ textLink: { color: '#767BED' } }`.
 * The order of the colours is kept, and without colours the map is empty.
 */
function colorStyles<Property extends string>(property: Property, colors: Partial<ThemeColors> = {}) {
  return Object.fromEntries(
    Object.entries(colors).map(([name, color]) => [name, { [property]: color }]),
  ) as ColorStyles<Property>;
}

/**
 * Each stem lists the properties that receive the step: `roundedBottom` with step 16 sets both
 * lower corners to 16 under the name `roundedBottom_16`. The names are built at run time, so the
 * result is cast, and the caller's type arguments must match the steps and stems that it passes.
 */
function scaleStyles<Stem extends string, Step extends number, Style>(
  steps: readonly number[],
  stems: Record<Stem, readonly (keyof Style)[]>,
) {
  const styles: [string, Style][] = [];
  // Steps are the outer loop, so all stems of one step come before those of the next.
  for (const step of steps) {
    for (const [stem, properties] of Object.entries<readonly (keyof Style)[]>(stems)) {
      styles.push([
        `${stem}_${step}`,
        Object.fromEntries(properties.map((property) => [property, step])) as Style,
      ]);
    }
  }
  return Object.fromEntries(styles) as ScaleStyles<Stem, Step, Style>;
}

/**
 * Each stem is at once the start of the style's name and the property it sets, so an entry must be
 * a valid style property. `marginTop` with step 12 becomes `marginTop_12: { marginTop: 12 }`.
 */
const gutterStems = [
  'gap',
  'margin',
  'marginBottom',
  'marginHorizontal',
  'marginLeft',
  'marginRight',
  'marginTop',
  'marginVertical',
  'padding',
  'paddingBottom',
  'paddingHorizontal',
  'paddingLeft',
  'paddingRight',
  'paddingTop',
  'paddingVertical',
] as const;
type GutterStem = (typeof gutterStems)[number];

export const generateFontSizes = () =>
  scaleStyles<'size', Size, TextStyle>(config.fonts.sizes, { size: ['fontSize'] });

export const generateFontColors = (configuration: Pick<VariantConfiguration, 'fonts'>) =>
  colorStyles('color', configuration.fonts.colors);

/**
 * Spread after the sizes and colours when the theme is built, so a name used here would replace a
 * colour of the same name.
 */
export const staticFontStyles = {
  alignCenter: { textAlign: 'center' },
  bold: { fontWeight: 'bold' },
  capitalize: { textTransform: 'capitalize' },
  uppercase: { textTransform: 'uppercase' },
} as const satisfies Record<string, TextStyle>;

export const generateBackgrounds = (configuration: Pick<VariantConfiguration, 'backgrounds'>) =>
  colorStyles('backgroundColor', configuration.backgrounds);

export const staticBackgroundStyles = {} as const;

/**
 * Builds the stems' table by mapping each to a list with only itself. `Object.fromEntries` forgets
 * the exact keys, hence the cast.
 */
export const generateGutters = (configuration: Pick<VariantConfiguration, 'gutters'>) =>
  scaleStyles<GutterStem, Size, ViewStyle>(
    configuration.gutters,
    Object.fromEntries(gutterStems.map((stem) => [stem, [stem]])) as unknown as Record<
      GutterStem,
      [GutterStem]
    >,
  );

export const staticGutterStyles = {} as const;

export const generateBorderColors = (configuration: Pick<VariantConfiguration, 'borders'>) =>
  colorStyles('borderColor', configuration.borders.colors);

/**
 * The stems share properties: `rounded` sets the general radius, the others name single corners.
 * In a style that combines several, the specific corner takes precedence over `borderRadius`.
 */
export const generateBorderRadius = () =>
  scaleStyles<
    'rounded' | 'roundedBottom' | 'roundedBottomRight' | 'roundedTop' | 'roundedTopLeft',
    Radius,
    ViewStyle
  >(config.borders.radius, {
    rounded: ['borderRadius'],
    roundedBottom: ['borderBottomLeftRadius', 'borderBottomRightRadius'],
    roundedBottomRight: ['borderBottomRightRadius'],
    roundedTop: ['borderTopLeftRadius', 'borderTopRightRadius'],
    roundedTopLeft: ['borderTopLeftRadius'],
  });

/**
 * These set only the width. The colour comes from a separate style of `generateBorderColors`.
 */
export const generateBorderWidths = () =>
  scaleStyles<'w' | 'wBottom' | 'wLeft' | 'wRight' | 'wTop', Width, ViewStyle>(config.borders.widths, {
    w: ['borderWidth'],
    wBottom: ['borderBottomWidth'],
    wLeft: ['borderLeftWidth'],
    wRight: ['borderRightWidth'],
    wTop: ['borderTopWidth'],
  });

export const staticBorderStyles = {} as const;

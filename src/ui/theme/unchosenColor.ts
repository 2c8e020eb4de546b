import type { VariantTheme } from './variantTheme';

/**
 * The colour of marks beside options that are not chosen or can't be. In the dark theme `iconInactive` is as bright as
 * text.
 */
export const getUnchosenColor = ({ colors, isDark }: Pick<VariantTheme, 'colors' | 'isDark'>) =>
  isDark ? colors.iconSecondary : colors.iconInactive;

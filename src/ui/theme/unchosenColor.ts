import type { VariantTheme } from './variantTheme';

/** For marks of what is not chosen, or can't be: at night the inactive colour alone is as bright as text. */
export const getUnchosenColor = ({ colors, isDark }: Pick<VariantTheme, 'colors' | 'isDark'>) =>
  isDark ? colors.iconSecondary : colors.iconInactive;

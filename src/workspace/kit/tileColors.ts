import type { TileGradient } from '@/ui/pages';

export { ICON_TILE_HIGHLIGHT_COLORS, type TileGradient } from '@/ui/pages';

/** The colours of icon tiles in settings and administration, in light and dark alike. */
export const ICON_TILE_BLUE = '#5882FF';
export const ICON_TILE_DARK = '#232D48';
export const ICON_TILE_PINK = '#FF5A91';
export const ICON_TILE_SKY = '#1FADFF';

export const ICON_TILE_GRADIENT_UPGRADE: TileGradient = {
  colors: ['#BD78F7', '#F84AE0', '#FF9963'],
  locations: [0.0385, 0.5, 0.9615],
};

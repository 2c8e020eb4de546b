/** The colours of the icon tiles in settings and in the administration area; the same in both looks. */
export const ICON_TILE_BLUE = '#5882FF';
export const ICON_TILE_DARK = '#232D48';
export const ICON_TILE_PINK = '#FF5A91';
export const ICON_TILE_SKY = '#1FADFF';

export interface TileGradient {
  colors: readonly string[];
  locations?: readonly number[];
}

export const ICON_TILE_GRADIENT_UPGRADE: TileGradient = {
  colors: ['#BD78F7', '#F84AE0', '#FF9963'],
  locations: [0.0385, 0.5, 0.9615],
};

/** A sheen from top to bottom over every tile. */
export const ICON_TILE_HIGHLIGHT_COLORS = ['rgba(255, 255, 255, 0.25)', 'rgba(255, 255, 255, 0)'] as const;

/*
 * Holds the personal part of the settings home as data: titled sections, each with its rows in the
 * order in which they are shown. The settings page maps over the table, draws an icon and a title
 * for each row, looks up a value by the route and on a press logs the analytics type before it
 * opens the page. Adding a row needs no change there as long as its route is among those listed in
 * the type.
 */
import type { GlyphName } from '@/ui/icons';
import { ICON_TILE_BLUE, ICON_TILE_DARK, ICON_TILE_PINK, ICON_TILE_SKY } from '@/workspace/kit/tileColors';

/**
 * The page spreads `icon` straight into SettingsItemIcon, so its keys have to be names of that
 * component's props.
 */
interface PersonalRow {
  /**
   * Also the React key of the row, so it must be unique within its section.
   */
  title: string;
  /**
   * Drawn on a tile of the icon's colour as the fallback for the symbol.
   */
  glyph: GlyphName;
  /** `symbol` and `weight` are for platforms with their own symbols; `color` is used by all. */
  icon: { symbol: string; color: string; weight?: string; pointSize?: number };
  /** Missing for rows that open something outside of the application. */
  route?:
    | 'Account'
    | 'DateTime'
    | 'Security'
    | 'ActiveSessions'
    | 'Aliases'
    | 'HideMyEmail'
    | 'Autoreply'
    | 'Signatures';
  /**
   * Sent to analytics when the row is pressed, also for a row without a route.
   */
  analyticsType: string;
}

/**
 * Section titles serve as React keys and must differ from each other. 'Download app' is the one
 * row without a route, so pressing it leads to the landing page and it never has a value beside
 * it.
 */
export const PERSONAL_SECTIONS: readonly { title: string; rows: readonly PersonalRow[] }[] = [
  {
    title: 'GENERAL',
    rows: [
      {
        title: 'Account',
        glyph: 'person',
        icon: { symbol: 'person.fill', color: ICON_TILE_BLUE },
        route: 'Account',
        analyticsType: 'account',
      },
      {
        title: 'System preferences',
        glyph: 'gear',
        icon: { symbol: 'gear', weight: 'semibold', color: ICON_TILE_BLUE },
        route: 'DateTime',
        analyticsType: 'system_preferences',
      },
    ],
  },
  {
    title: 'SECURITY',
    rows: [
      {
        title: 'Privacy & Security',
        glyph: 'shield-check',
        icon: { symbol: 'lock.shield.fill', color: ICON_TILE_DARK },
        route: 'Security',
        analyticsType: 'security',
      },
      {
        title: 'Active sessions',
        glyph: 'phone',
        icon: { symbol: 'iphone', weight: 'semibold', color: ICON_TILE_DARK },
        route: 'ActiveSessions',
        analyticsType: 'active_sessions',
      },
    ],
  },
  {
    title: 'ADDRESSES',
    rows: [
      {
        title: 'Addresses & Aliases',
        glyph: 'at',
        icon: { symbol: 'at', weight: 'bold', pointSize: 16, color: ICON_TILE_PINK },
        route: 'Aliases',
        analyticsType: 'aliases',
      },
      {
        title: 'Hide My Email',
        glyph: 'eye-off',
        icon: { symbol: 'eye.slash.fill', color: ICON_TILE_PINK },
        route: 'HideMyEmail',
        analyticsType: 'hide_my_email',
      },
    ],
  },
  {
    title: 'PERSONAL SETTINGS',
    rows: [
      {
        title: 'Auto-reply',
        glyph: 'reply',
        icon: { symbol: 'arrowshape.turn.up.left.fill', pointSize: 14, color: ICON_TILE_SKY },
        route: 'Autoreply',
        analyticsType: 'autoreply',
      },
      {
        title: 'Signatures',
        glyph: 'signature',
        icon: { symbol: 'signature', pointSize: 14, color: ICON_TILE_SKY },
        route: 'Signatures',
        analyticsType: 'signatures',
      },
      {
        title: 'Download app',
        glyph: 'download',
        icon: { symbol: 'square.grid.2x2.fill', pointSize: 14, color: ICON_TILE_SKY },
        analyticsType: 'download_app',
      },
    ],
  },
];

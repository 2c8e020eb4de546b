/*
 * Gathers the colours, badge tones, glyphs and text sizes of the dashboard in constant tables. The
 * tables for badges and alert glyphs are checked against the card and alert types, so a new badge
 * variant or alert severity fails type checking until it has an entry here.
 */
import type { ThemeColors } from '@/ui/theme';
import type { DashboardAlert } from './alerts';
import type { DashboardDomainCardData, DashboardPlanCardData } from './cards';

export const DASHBOARD_TILE_COLORS = { domain: '#767BED', users: '#FF5A91', plan: '#1FADFF' } as const;

export const DASHBOARD_ALERT_TILE_COLORS = { critical: '#FF3C21', warning: '#FF7621' } as const;

export const DASHBOARD_ALERT_CLOSE_LABEL = 'Close';

export const DOMAIN_BADGE_TONES = {
  verified: 'success',
  expiring: 'warning',
  expiringCritical: 'danger',
  expired: 'danger',
  verificationFailed: 'danger',
  pending: 'neutral',
} as const satisfies Record<NonNullable<DashboardDomainCardData['badge']>['variant'], string>;

type DashboardTone = DashboardDomainCardData['detailTone'] | DashboardPlanCardData['statusTone'];

const TONE_COLORS = new Map<DashboardTone, 'textPrimary' | 'statusAttention' | 'statusErrorMessage'>([
  ['primary', 'textPrimary'],
  ['attention', 'statusAttention'],
  ['error', 'statusErrorMessage'],
]);

/**
 * A tone that is missing from the map falls back to the tertiary text colour. 'error' reads
 * colors.statusErrorMessage, for example, while a tone other than the three listed reads
 * colors.textTertiary.
 */
export const getToneColor = (tone: DashboardTone, colors: ThemeColors): string =>
  colors[TONE_COLORS.get(tone) ?? 'textTertiary'];

export type DashboardGlyph = 'domain' | 'users' | 'plan' | 'account' | 'warning' | 'refresh';

export const ALERT_GLYPHS = {
  critical: 'warning',
  warning: 'warning',
  account: 'account',
  refresh: 'refresh',
} as const satisfies Record<DashboardAlert['severity'], DashboardGlyph>;

export const dashboardTextStyles = {
  headline: { fontSize: 24, lineHeight: 32, letterSpacing: -0.24 },
  detail: { fontSize: 14, lineHeight: 20 },
} as const;

/** Two buttons share a row. */
export const DASHBOARD_FOOTER_BUTTON_STYLE = { flexGrow: 1, maxWidth: '50%' } as const;

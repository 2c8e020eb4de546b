/*
 * Maps each workspace section to its row in the business settings and splits a list of sections
 * into the groups shown there. The list draws titles, symbols and tiles from the table, and the
 * settings page takes the route and the analytics type from it.
 */
import type { WorkspaceSection } from '@/accounts/workspaceRoles';
import {
  ICON_TILE_BLUE,
  ICON_TILE_DARK,
  ICON_TILE_GRADIENT_UPGRADE,
  ICON_TILE_SKY,
  type TileGradient,
} from '@/workspace/kit/tileColors';

interface WorkspaceSectionRow {
  title: string;
  route:
    | 'WorkspaceDashboard'
    | 'WorkspaceDomain'
    | 'WorkspaceUsers'
    | 'WorkspaceBilling'
    | 'WorkspaceSecurity';
  analyticsType: string;
  symbol: string;
  symbolWeight: 'regular' | 'semibold';
  /**
   * Each row in the table sets either a plain colour or a gradient, not both.
   */
  tileColor?: string;
  tileGradient?: TileGradient;
}

/**
 * The Record type demands a row for every WorkspaceSection, so a new section fails to compile
 * until it is described here.
 */
export const WORKSPACE_SECTION_ROWS: Readonly<Record<WorkspaceSection, WorkspaceSectionRow>> = {
  dashboard: {
    title: 'Dashboard',
    route: 'WorkspaceDashboard',
    analyticsType: 'workspace_dashboard',
    symbol: 'house.fill',
    symbolWeight: 'regular',
    tileGradient: ICON_TILE_GRADIENT_UPGRADE,
  },
  domain: {
    title: 'Domain',
    route: 'WorkspaceDomain',
    analyticsType: 'workspace_domain',
    symbol: 'globe',
    symbolWeight: 'semibold',
    tileColor: ICON_TILE_BLUE,
  },
  users: {
    title: 'Users',
    route: 'WorkspaceUsers',
    analyticsType: 'workspace_users',
    symbol: 'person.fill',
    symbolWeight: 'regular',
    tileColor: ICON_TILE_BLUE,
  },
  billing: {
    title: 'Billing',
    route: 'WorkspaceBilling',
    analyticsType: 'workspace_billing',
    symbol: 'creditcard.fill',
    symbolWeight: 'regular',
    tileColor: ICON_TILE_SKY,
  },
  security: {
    title: 'Security',
    route: 'WorkspaceSecurity',
    analyticsType: 'workspace_security',
    symbol: 'lock.fill',
    symbolWeight: 'semibold',
    tileColor: ICON_TILE_DARK,
  },
};

/**
 * A section that is not listed here falls into the second group.
 */
const DAILY_SECTIONS: ReadonlySet<WorkspaceSection> = new Set(['dashboard', 'domain', 'users']);

/** Frequently used sections in the first group, the others in the second. */
export function groupWorkspaceSections(sections: readonly WorkspaceSection[]): WorkspaceSection[][] {
  // filter keeps the incoming order within each group: ['billing', 'users', 'domain'] becomes
  // [['users', 'domain'], ['billing']].
  const daily = sections.filter((section) => DAILY_SECTIONS.has(section));
  const others = sections.filter((section) => !DAILY_SECTIONS.has(section));
  // Empty groups are dropped, which callers rely on when they read the first section of a group.
  return [daily, others].filter((group) => group.length > 0);
}

export { OrganizationIcon } from './OrganizationIcon';
export { RoleBadge } from './RoleBadge';
export { getRoleBadgeLabel, MEMBER_ROLE_LABELS, ROLE_BADGE_LABELS } from './roleLabels';
export * from './tileColors';
export { WorkspaceTileFallback } from './WorkspaceTileFallback';

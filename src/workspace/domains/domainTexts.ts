/**
 * Holds the wording of the domain screen and its cards, with literal types through `as const`.
 */
export const DOMAIN_SCREEN_COPY = {
  title: 'Domain',
  sectionTitle: 'Your organization’s domain',
  sectionTitlePlural: 'Your organization’s domains',
  manageUsers: 'Manage users',
  addUser: 'Add user',
  emptyTitle: 'No domain yet',
  emptyMessage: 'There’s no domain linked to your organization yet.',
} as const;

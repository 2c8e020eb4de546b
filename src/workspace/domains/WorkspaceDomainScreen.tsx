/*
 * Lists the organisation's domains, one card each, inside the shared workspace screen that handles
 * loading, errors, the empty state and pull to refresh. The domains come from a query hook, and
 * the role of the active account decides which actions and notices the cards offer. The cards
 * report taps with a domain id, which becomes the parameter of the next route.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { canCreateMember, canManageWorkspaceBilling } from '@/accounts/workspaceRoles';
import type { RouteParams } from '@/navigation/paths';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { usePullToRefresh, WorkspaceScreen } from '../kit';
import { useWorkspaceAccess, useWorkspaceDomains } from '../organization/useWorkspace';
import { DOMAIN_SCREEN_COPY } from './domainTexts';
import { OrganizationDomainCard } from './OrganizationDomainCard';

/** The organisation's mail domains. Once read, they stay on screen even if a refresh fails. */
export function WorkspaceDomain({ navigation }: NativeStackScreenProps<RouteParams, 'WorkspaceDomain'>) {
  const { colors } = useTheme();
  const { role } = useWorkspaceAccess();
  const { domains, isLoading, isFetching, error, refetch } = useWorkspaceDomains();
  // Gives the props for pulling down, and its `onRefresh` also serves as the retry action, so both
  // ways of reading again behave alike.
  const pull = usePullToRefresh(isFetching, refetch);
  // Gates error and loading alike: with one domain in hand, a failed or running refresh passes
  // neither on, while with none both get through.
  const isKnown = domains.length > 0;
  const { title, sectionTitle, sectionTitlePlural, emptyTitle, emptyMessage } = DOMAIN_SCREEN_COPY;
  return (
    <WorkspaceScreen
      {...pull}
      title={title}
      emptyTitle={emptyTitle}
      emptyMessage={emptyMessage}
      error={isKnown ? undefined : error}
      isEmpty={!isKnown}
      isLoading={!isKnown && isLoading}
      onRetry={pull.onRefresh}
      section="domain"
      testID="workspace-domain-screen"
    >
      <Typography color={colors.textTertiary} numberOfLines={1} variant="body2">
        {domains.length > 1 ? sectionTitlePlural : sectionTitle}
      </Typography>
      {domains.map((domain) => (
        <OrganizationDomainCard
          key={domain.id}
          domain={domain}
          canAddUser={canCreateMember(role)}
          showRenewalNotice={canManageWorkspaceBilling(role)}
          onManageUsers={(domainId) => navigation.navigate('WorkspaceUsers', { domainId })}
          onAddUser={(domainId) => navigation.navigate('WorkspaceCreateMember', { domainId })}
        />
      ))}
    </WorkspaceScreen>
  );
}

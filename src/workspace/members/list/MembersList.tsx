/*
 * Renders the long list of members with its header, pull-to-refresh, and the placeholders for
 * loading, failure and emptiness. The rows come from the `list` prop, already filtered and sorted,
 * while the workspace hooks supply the fetch state, the storage limit and the unfiltered members.
 * The header and the placeholder look at the unfiltered members, to tell a workspace without
 * members from a choice that matches none.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { LongList } from '@/platform/longList';
import { Button, Touchable } from '@/ui/controls';
import type { MenuAnchor } from '@/ui/menu';
import { LoadFailureNote, PullToRefresh } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { EscrowKeyHint } from '../../keys';
import { usePullToRefresh, useWorkspaceContentInsets, WORKSPACE_SCREEN_COPY } from '../../kit';
import {
  useStorageLimitGb,
  useSubscriptionOverview,
  useWorkspaceDomains,
  useWorkspaceMembers,
} from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import { USERS_LIST_COPY } from './listTexts';
import { isMembersFilterVisible, isMembersSortVisible } from './listView';
import { MemberRow } from './MemberRow';
import { MembersToolbar } from './MembersToolbar';
import type { MembersListState } from './useMembersListView';

interface MembersListProps {
  list: MembersListState;
  /**
   * Also given to the list as extraData: when a request starts or ends, `data` may stay the same,
   * and the rows would otherwise not learn of it.
   */
  busyIds: ReadonlySet<string>;
  /**
   * May return a new object each time, since its two booleans are spread into separate props and
   * the memoised row compares only those.
   */
  getRowAccess: (member: WorkspaceMemberRecord) => { canOpen: boolean; hasActions: boolean };
  /** These three must keep their identity, or every row is redrawn. */
  onOpen: (member: WorkspaceMemberRecord) => void;
  onOpenMenu: (member: WorkspaceMemberRecord, anchor?: MenuAnchor) => void;
  onCopyEmail: (member: WorkspaceMemberRecord) => void;
}

/**
 * Rows are told apart by id, so a position that changes through sorting doesn't turn one member's
 * row into another's.
 */
const getKey = ({ id }: WorkspaceMemberRecord) => id;

/**
 * `handlers` is whatever isn't destructured, at present the three callbacks, and goes to every
 * row. A prop added to the interface but not named here would end up there too.
 */
export function MembersList({ list, busyIds, getRowAccess, ...handlers }: MembersListProps) {
  // The pull indicator is tied to the members' fetch alone, although a refresh also reloads the
  // domains and the plan.
  const { isFetching, refetch: refetchMembers } = useWorkspaceMembers();
  const { refetch: refetchDomains } = useWorkspaceDomains();
  const { refetch: refetchPlan } = useSubscriptionOverview();
  const storageLimitGb = useStorageLimitGb();
  // The rest is the style of the content container, where a gap would push the rows apart.
  const { gap: _gap, ...insets } = useWorkspaceContentInsets();
  // Starts the three fetches together without waiting for them. Both the pull gesture and the
  // retry button use it.
  const refresh = () => {
    refetchMembers();
    refetchDomains();
    refetchPlan();
  };
  const pull = usePullToRefresh(isFetching, refresh);
  return (
    <LongList
      contentContainerStyle={insets}
      data={list.members}
      extraData={busyIds}
      keyExtractor={getKey}
      ListEmptyComponent={<NoMembers onRetry={refresh} />}
      ListHeaderComponent={<ListHeader list={list} />}
      refreshControl={<PullToRefresh {...pull} />}
      renderItem={({ item, index }) => (
        <MemberRow
          {...handlers}
          {...getRowAccess(item)}
          isBusy={busyIds.has(item.id)}
          isFirst={index === 0}
          isLast={index === list.members.length - 1}
          member={item}
          storageLimitGb={storageLimitGb}
        />
      )}
      showsVerticalScrollIndicator={false}
      testID="workspace-users-list"
    />
  );
}

/**
 * The toolbar depends on the unfiltered members, so it doesn't vanish when the filter matches none
 * and the user can still change the filter. The line about the domain, with its way back to all
 * domains, appears only while one is chosen.
 */
function ListHeader({ list }: { list: MembersListState }) {
  const { colors } = useTheme();
  const { allMembers } = useWorkspaceMembers();
  return (
    <View style={styles.header}>
      <EscrowKeyHint />
      <Typography color={colors.textSecondary}>{USERS_LIST_COPY.description}</Typography>
      {list.domain && (
        <View style={styles.scope}>
          <Typography color={colors.textSecondary} numberOfLines={1} style={styles.domain} variant="body2">
            {USERS_LIST_COPY.domainScope(list.domain.title)}
          </Typography>
          <Touchable hitSlop={12} onPress={list.showAllDomains}>
            <Typography color={colors.textLink} variant="body2" weight="500">
              {USERS_LIST_COPY.showAllDomains}
            </Typography>
          </Touchable>
        </View>
      )}
      {allMembers.length > 0 && (
        <MembersToolbar
          counters={list.counters}
          filter={list.filter}
          onFilterChange={list.setFilter}
          onSortChange={list.setSort}
          showFilter={isMembersFilterVisible(list.counters)}
          showSort={isMembersSortVisible(list.counters)}
          sort={list.sort}
        />
      )}
    </View>
  );
}

/** Shown only if no members are known; a failed refresh keeps the list. */
function NoMembers({ onRetry }: { onRetry: () => void }) {
  const { colors } = useTheme();
  const { allMembers, isFetching, error } = useWorkspaceMembers();
  const hasMembers = allMembers.length > 0;
  // Only for a fetch with nothing known yet. This comes before the check for an error, so a retry
  // shows the spinner even if the last error is still set.
  if (isFetching && !hasMembers) {
    return (
      <View style={styles.place} testID="workspace-users-loading">
        <ActivityIndicator accessibilityLabel="Loading" color={colors.textLink} />
      </View>
    );
  }
  if (error && !hasMembers) {
    return (
      <View style={styles.place} testID="workspace-users-error">
        <LoadFailureNote />
        <Button onPress={onRetry} size="medium" title={WORKSPACE_SCREEN_COPY.retry} variant="outlined" />
      </View>
    );
  }
  // Reached when the fetch brought no members, or when members are known but the list shows none
  // of them. The second case includes a chosen domain without members, because allMembers isn't
  // limited to that domain.
  return (
    <View style={styles.place} testID="workspace-users-empty">
      <Typography align="center" color={colors.textSecondary}>
        {hasMembers ? USERS_LIST_COPY.emptyFiltered : USERS_LIST_COPY.emptyTitle}
      </Typography>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: 16, paddingBottom: 16 },
  scope: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  domain: { flexShrink: 1 },
  place: { alignItems: 'center', gap: 16, paddingVertical: 48 },
});

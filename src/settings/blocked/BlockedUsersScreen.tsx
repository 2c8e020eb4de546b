/*
 * Lists the blocked senders and lets the user unblock them one at a time. The page requests the
 * senders and their count when it opens, but draws the rows from the blacklist in the store, which
 * both components select for themselves. The page decides what an empty list means (still unread,
 * failed or truly empty) and passes the matching element down. The exported screen is wrapped in
 * withAccountScopedState, as the page holds state of its own.
 */
import { type ReactElement, useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useLazyGetSendersCountQuery, useLazyGetSendersQuery } from '@/addresses/blocked/blacklistApi';
import { useUnblocking } from '@/addresses/blocked/useUnblocking';
import type { BlockedSenderRecord } from '@/addresses/types';
import { LongList } from '@/platform/longList';
import { useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { Button, shieldTaps, Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import {
  GroupRow,
  Page,
  SettingsCardRow,
  tryAgain,
  UnreadNote,
  usePageInsets,
  withAccountScopedState,
} from '@/ui/pages';
import { Typography } from '@/ui/typography';

function BlockedUsersPage() {
  const senders = useAppSelector((state) => state.blacklist.data);
  // One flag for the whole page: while a sender is being unblocked, the buttons of all rows are
  // disabled.
  const [isUnblocking, setUnblocking] = useState(false);
  const [loadSenders, { error, isFetching, isSuccess }] = useLazyGetSendersQuery();
  const [countSenders] = useLazyGetSendersCountQuery();
  useEffect(() => {
    void loadSenders();
    void countSenders();
  }, [loadSenders, countSenders]);

  // Senders already in the store count as read even if the new request fails. With three stored
  // senders and an error, the rows stay and no retry button appears; with none, the note and the
  // button do.
  const isUnread = !isSuccess && senders.length === 0;
  // Needs an error as well, so a first load that is still running shows the unread note without
  // the retry footer.
  const hasFailed = isUnread && !!error;

  const unblock = useUnblocking();
  const unblockAlone = async (sender: BlockedSenderRecord) => {
    setUnblocking(true);
    await unblock(sender);
    setUnblocking(false);
  };

  return (
    <Page
      footer={hasFailed && <Button fullWidth {...tryAgain({ isFetching, refetch: () => loadSenders() })} />}
      scrollable={false}
      title="Blocked users"
    >
      <Senders
        emptyText={isUnread ? <UnreadNote hasFailed={hasFailed} /> : <NoSenders />}
        isUnblocking={isUnblocking}
        onUnblock={(sender) => void unblockAlone(sender)}
      />
    </Page>
  );
}

interface SendersProps {
  emptyText: ReactElement;
  /**
   * Also given to the list as extraData. The data doesn't change when this flag does, so without
   * it visible rows could keep an outdated disabled state.
   */
  isUnblocking: boolean;
  onUnblock: (sender: BlockedSenderRecord) => void;
}

/** The list can hold thousands: only visible rows are drawn. */
function Senders({ emptyText, isUnblocking, onUnblock }: SendersProps) {
  // The gap is taken out, so only the remaining insets style the list's content.
  const { gap: _gap, ...insets } = usePageInsets();
  const senders = useAppSelector((state) => state.blacklist.data);
  // biome-ignore lint/correctness/useExhaustiveDependencies: after a row has gone, a second tap would hit the next one
  useEffect(shieldTaps, [senders]);
  return (
    <LongList
      contentContainerStyle={insets}
      data={senders}
      extraData={isUnblocking}
      keyExtractor={({ id }) => id}
      ListEmptyComponent={emptyText}
      renderItem={({ item: sender, index }) => (
        <GroupRow isFirst={index === 0} isLast={index === senders.length - 1}>
          <SettingsCardRow
            label={sender.name || sender.address}
            subtitle={sender.address}
            leading={<Avatar name={sender.name || sender.address} size={40} />}
            right={
              <Touchable
                accessibilityLabel="Unblock sender"
                accessibilityHint={sender.address}
                disabled={isUnblocking}
                hitSlop={4}
                onPress={() => onUnblock(sender)}
                style={styles.unblock}
              >
                <Icon name="unblock-sender" size={24} />
              </Touchable>
            }
          />
        </GroupRow>
      )}
      showsVerticalScrollIndicator={false}
    />
  );
}

const NoSenders = () => (
  <Typography align="center" weight="600" style={styles.empty}>
    No blocked senders
  </Typography>
);

/** The list of blocked senders. */
export const BlockedUsers = withAccountScopedState(BlockedUsersPage);

const styles = StyleSheet.create({
  unblock: { padding: 8 },
  empty: { fontSize: 18, marginVertical: 60 },
});

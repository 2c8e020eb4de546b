import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useLazyGetSendersCountQuery, useLazyGetSendersQuery } from '@/addresses/blocked/blacklistApi';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { Button, Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import {
  Page,
  SettingsCardRow,
  SettingsGroup,
  tryAgain,
  UnreadNote,
  withAccountScopedState,
} from '@/ui/pages';
import { showBlacklistToast, showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { unblockSender } from './unblockSender';

function BlockedUsersPage() {
  const dispatch = useAppDispatch();
  const senders = useAppSelector((state) => state.blacklist.data);
  const [isUnblocking, setUnblocking] = useState(false);
  const [loadSenders, { error, isFetching }] = useLazyGetSendersQuery();
  const [countSenders] = useLazyGetSendersCountQuery();
  useEffect(() => {
    void loadSenders();
    void countSenders();
  }, [loadSenders, countSenders]);

  const isUnread = !!error && senders.length === 0;

  const unblock = async (id: string) => {
    setUnblocking(true);
    const outcome = await dispatch(unblockSender(id));
    setUnblocking(false);
    if (outcome === 'unblocked') showBlacklistToast(false);
    if (outcome === 'failed') showErrorToast('Failed to unblock sender');
  };

  return (
    <Page
      footer={isUnread && <Button fullWidth {...tryAgain({ isFetching, refetch: () => loadSenders() })} />}
      title="Blocked users"
    >
      {isUnread && <UnreadNote />}
      {senders.length > 0 && (
        <SettingsGroup>
          {senders.map(({ id, name, address }) => (
            <SettingsCardRow
              key={id}
              label={name || address}
              subtitle={address}
              leading={<Avatar name={name || address} size={40} />}
              right={
                <Touchable
                  accessibilityLabel="Unblock sender"
                  accessibilityHint={address}
                  disabled={isUnblocking}
                  hitSlop={4}
                  onPress={() => void unblock(id)}
                  style={styles.unblock}
                >
                  <Icon name="unblock-sender" size={24} />
                </Touchable>
              }
            />
          ))}
        </SettingsGroup>
      )}
      {senders.length === 0 && !isUnread && (
        <Typography align="center" weight="600" style={styles.empty}>
          No blocked senders
        </Typography>
      )}
    </Page>
  );
}

/** Whose mail the account refuses. */
export const BlockedUsers = withAccountScopedState(BlockedUsersPage);

const styles = StyleSheet.create({
  unblock: { padding: 8 },
  empty: { fontSize: 18, marginVertical: 60 },
});

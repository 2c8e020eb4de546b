/*
 * Draws the settings page that counts, lists, creates and manages hide-my-email addresses. Two
 * queries run on mounting, while the list and the numbers are read from the alias part of the
 * store. The footer button creates an address once the addresses are known and offers a retry if
 * reading them failed. Both ways into a sheet go through callbacks that can ask the access gate
 * first, and the sheets and the gate are opened through refs, so opening one doesn't need state on
 * this page.
 */
import { memo, useDeferredValue, useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import { useStore } from 'react-redux';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { Button } from '@/ui/controls';
import { useStableCallback } from '@/ui/hooks';
import { Icon } from '@/ui/icons';
import {
  Page,
  RowDivider,
  SettingsCardRow,
  SettingsGroup,
  type SubjectSheetHandle,
  tryAgain,
  UnreadNote,
} from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { AliasRecord } from '../../types';
import { AccessGate, type AccessGateHandle } from '../AccessGate';
import { useGetAliasesQuery, useGetHmmNumberAndLimitQuery } from '../aliasApi';
import { areAddressesKnown } from '../awaitAddresses';
import { UsageBar } from '../creation/AliasProgressBar';
import { StatusDot } from '../StatusDot';
import { CreateHideMyEmailBottomSheet } from './CreateHideMyEmailBottomSheet';
import { HiddenAvatar } from './HiddenAvatar';
import { ManageHideMyEmailSheet } from './ManageHideMyEmailSheet';

const MESSAGE = 'Confirm access to manage Hide My Email';
const MANAGE = {
  title: 'Manage Hide My Email',
  description: 'To manage the address, you need to verify your access to the account.',
  message: MESSAGE,
};
const CREATE = {
  title: 'Create Hide My Email',
  description: 'To create a hide-my-email address, you need to verify your access to the account.',
  message: MESSAGE,
};

/** Settings: the hide-my-email addresses, made for shops and newsletters. */
export function HideMyEmail() {
  const { getState } = useStore<StoreState>();
  const gate = useRef<AccessGateHandle>(null);
  const createSheet = useRef<BottomSheetHandle>(null);
  const manageSheet = useRef<SubjectSheetHandle<AliasRecord>>(null);
  const reading = useGetAliasesQuery();
  const counting = useGetHmmNumberAndLimitQuery();
  // Taken from the store and not from the query, so a failed refetch alone doesn't replace a list
  // that is already known with an error note.
  const isRead = useAppSelector(({ alias }) => areAddressesKnown(alias.data));
  const hasFailed = !!reading.error;
  // The retry covers both queries, since the usage numbers come from a request of their own.
  const refetch = () => {
    void reading.refetch();
    void counting.refetch();
  };

  // Creation asks the gate each time, and the sheet is presented only from `onVerified`. Managing
  // skips the gate when the store already holds the password.
  const create = () =>
    gate.current?.ask({ ...CREATE, onVerified: () => void createSheet.current?.present() });
  // The stable identity matters: `HiddenAddresses` is memoized, and a new function on each render
  // of the page would make it draw all its rows again. The password is read at the moment of the
  // tap, so the page needs no subscription to it.
  const manage = useStableCallback((alias: AliasRecord) => {
    const present = () => manageSheet.current?.present(alias);
    if (getState().user.password) present();
    else gate.current?.ask({ ...MANAGE, onVerified: present });
  });
  // `tryAgain` gets the state of the alias query, but with `refetch` replaced by the one above
  // that repeats both requests. The order of the spread is what makes the replacement win.
  const action = isRead
    ? { onPress: create, title: 'Create a new address' }
    : tryAgain({ ...reading, refetch });
  // While the first read is still running, neither `isRead` nor `hasFailed` holds and the page has
  // no footer button.
  return (
    <Page footer={(isRead || hasFailed) && <Button fullWidth {...action} />} title="Hide My Email">
      {isRead ? <Usage isCounted={!!counting.data} /> : <UnreadNote hasFailed={hasFailed} />}
      <HiddenAddresses onPress={manage} />
      <CreateHideMyEmailBottomSheet ref={createSheet} />
      <ManageHideMyEmailSheet ref={manageSheet} />
      <AccessGate ref={gate} />
    </Page>
  );
}

/** More than fit on a screen. */
const FIRST_ROWS = 20;

/** An account may have thousands: the page draws the first rows, then the rest. */
const HiddenAddresses = memo(function HiddenAddresses({
  onPress,
}: {
  onPress: (alias: AliasRecord) => void;
}) {
  const addresses = useAppSelector(({ alias }) => alias.hideMyMail);
  // Active addresses come first, and within both groups the order of the store is kept: a (off), b
  // (on), c (off), d (on) becomes b, d, a, c. The result is a new array, so nothing in the store
  // is reordered.
  const sorted = useMemo(
    () => [...addresses.filter(({ active }) => active), ...addresses.filter(({ active }) => !active)],
    [addresses],
  );
  // The second argument is used for the first render only. With 50 addresses the page appears with
  // 20 rows, and React then renders all 50 at a lower priority. Later changes are deferred too, so
  // the old rows may stay for a moment.
  const shown = useDeferredValue(sorted, sorted.slice(0, FIRST_ROWS));
  // With no addresses the caption goes as well, so there is no empty group.
  if (shown.length === 0) return null;
  return (
    <SettingsGroup caption="Deactivate, reactivate & edit">
      {shown.map((alias, place) => (
        <View key={alias.id}>
          {place > 0 && <RowDivider start={68} />}
          <SettingsCardRow
            label={alias.address}
            leading={<HiddenAvatar alias={alias} />}
            onPress={() => onPress(alias)}
            right={<RowEnd isActive={alias.active} />}
            subtitle={alias.name}
          />
        </View>
      ))}
    </SettingsGroup>
  );
});

/** Shown without numbers until they are known, so that the addresses below it don't move. */
function Usage({ isCounted }: { isCounted: boolean }) {
  const { colors } = useTheme();
  const current = useAppSelector(({ alias }) => alias.currentHmmCount);
  // Null means that there is no maximum to show: a count of 3 reads "3 used", and with a maximum
  // of 10 it reads "3/10 used".
  const max = useAppSelector(({ alias }) => alias.maxHmmCount);
  return (
    <SettingsGroup caption="Use these addresses instead of your real email for signups to keep your personal address hidden">
      <View style={styles.usage}>
        <View style={styles.usageLine}>
          <Typography>Used on current Plan</Typography>
          {isCounted && (
            <Typography color={colors.textTertiary}>
              {max === null ? `${current} used` : `${current}/${max} used`}
            </Typography>
          )}
        </View>
        <UsageBar currentCount={current} maxCount={max} />
      </View>
    </SettingsGroup>
  );
}

function RowEnd({ isActive }: { isActive: boolean }) {
  const { colors } = useTheme();
  return (
    <View style={styles.end}>
      <StatusDot isActive={isActive} />
      <Icon color={colors.iconSecondary} name="chevron-right" size={20} />
    </View>
  );
}

const styles = StyleSheet.create({
  usage: { gap: 12, padding: 16 },
  usageLine: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  end: { flexDirection: 'row', alignItems: 'center', gap: 8 },
});

/*
 * Draws the alias settings page and steers the sheets that belong to it. The query started here
 * brings the list, while the records and limits to draw come from `useAliases`. Creating an
 * address passes the limit, the password and the extended public key in turn before its sheet
 * opens; editing one needs only the password. The sheets stay mounted and are opened through refs.
 * Steps that run after a wait check that the page still has the focus, because the user may have
 * gone elsewhere.
 */
import { useNavigation } from '@react-navigation/native';
import { useEffect, useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useStore } from 'react-redux';
import { userSelectors } from '@/accounts/userSelectors';
import { Paths } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import type { StoreState } from '@/store/state';
import { Button, SafeLinearGradient, Touchable } from '@/ui/controls';
import { Page, RowDivider, SettingsSection, type SubjectSheetHandle, tryAgain, UnreadNote } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { showErrorToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import type { AliasRecord } from '../types';
import { AccessGate, type AccessGateHandle } from './AccessGate';
import { AliasesInfoBottomSheet } from './AliasesInfoBottomSheet';
import { AliasIdentityRow } from './AliasIdentityRow';
import { useGetAliasesQuery } from './aliasApi';
import { getBadges, getOtherAliases } from './aliasOrder';
import { areAddressesKnown } from './awaitAddresses';
import { UsageBar } from './creation/AliasProgressBar';
import { CreateAddressSheet } from './creation/CreateAddressSheet';
import { useXpubUnlock } from './creation/useXpubUnlock';
import { ManageAliasSheet } from './manage/ManageAliasSheet';
import { useAliases } from './useAliases';

const MESSAGE = 'Confirm access to manage aliases';
const EDIT = {
  title: 'Edit alias',
  description: 'To edit the alias, you need to verify your access to the account.',
  message: MESSAGE,
};
const CREATE = {
  title: 'Create alias',
  description: 'To create a new alias, you need to verify your access to the account.',
  message: MESSAGE,
};
/** Lets the sheet finish closing before the next page opens. */
const LEAVE_MS = 250;

/** Settings: the account's addresses, and the way to new ones. */
export function Aliases() {
  const navigation = useNavigation();
  // Gives the handlers the password and key as they are at the moment of the press, not as they
  // were at the last render.
  const { getState } = useStore<StoreState>();
  const address = useAppSelector(userSelectors.getMainAddress);
  const name = useAppSelector(userSelectors.getVisibleName);
  const { aliases, aliasesCount, maxAliasesCount, isAliasesFull, isLimitKnown } = useAliases();
  const gate = useRef<AccessGateHandle>(null);
  const createSheet = useRef<BottomSheetHandle>(null);
  const manageSheet = useRef<SubjectSheetHandle<AliasRecord>>(null);
  const infoSheet = useRef<BottomSheetHandle>(null);
  const leaving = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Drops a pending move to the next page when this one is unmounted.
  useEffect(() => () => clearTimeout(leaving.current), []);
  // Its records aren't used from here: the query's own handler puts them in the store. The page
  // needs this result for the error and for trying again.
  const reading = useGetAliasesQuery();

  // Unlocking may wait for the service; by then the user may have left the page.
  const openCreateSheet = () => {
    if (navigation.isFocused()) void createSheet.current?.expand();
  };
  // Covers the two cases in which the create sheet can't open at once: `create` calls
  // `askAndUnlock` when there is no password, and `unlock` when there is one but the key is
  // absent.
  const { unlock, askAndUnlock } = useXpubUnlock({
    place: 'aliasesScreen',
    gate,
    texts: CREATE,
    onUnlocked: openCreateSheet,
  });
  // The order of the checks matters. The limit comes first, so that nobody has to enter a password
  // only to be refused. The password comes before the key, so a key without a password still leads
  // to the prompt.
  const create = () => {
    const { password, xpub } = getState().user;
    if (isAliasesFull) showErrorToast(`Maximum limit of aliases is ${maxAliasesCount}`);
    else if (!password) askAndUnlock();
    else if (xpub) openCreateSheet();
    else void unlock(password);
  };
  const goToCreateAlias = async () => {
    await createSheet.current?.dismiss();
    // The focus is checked when the timer fires, not when it is set, so leaving the page during
    // those 250 ms cancels the move.
    const leave = () => navigation.isFocused() && navigation.navigate(Paths.CreateAlias);
    leaving.current = setTimeout(leave, LEAVE_MS);
  };
  const manage = (alias: AliasRecord) => {
    const present = () => manageSheet.current?.present(alias);
    // With a password in the store the sheet opens at once. Otherwise the gate stores the password
    // the user enters and calls `present` after its own sheet has had time to close, so the next
    // alias opens without a prompt as long as the password stays there.
    if (getState().user.password) present();
    else gate.current?.ask({ ...EDIT, onVerified: present });
  };

  // The main address has its own section above, so it is left out here and doesn't count when the
  // page decides whether there are other aliases.
  const others = getOtherAliases(aliases, address);
  const isRead = areAddressesKnown(aliases);
  const hasFailed = !!reading.error;
  // The footer button creates an address once the list is known and tries the reading again before
  // that. A failed refresh of a known list therefore keeps the create button. While the first
  // reading is still under way there is no button at all.
  const action = isRead ? { onPress: create, title: 'Create a new address' } : tryAgain(reading);
  return (
    <Page
      title="Aliases"
      footer={
        isRead && others.length === 0 ? (
          <FirstAliasButton onPress={create} />
        ) : (
          (isRead || hasFailed) && <Button fullWidth {...action} />
        )
      }
    >
      <SettingsSection
        caption="Default address is your main email address created during sign-up. It stays the same, only a short alias can be set as default."
        title="DEFAULT IDENTITY"
      >
        <AliasIdentityRow address={address} name={name || address || 'User'} showStatusDot />
      </SettingsSection>
      {!isRead && <UnreadNote hasFailed={hasFailed} />}
      {others.length > 0 && (
        <>
          <SettingsSection title="OTHER ALIASES">
            <OtherAliases aliases={others} onPress={manage} />
          </SettingsSection>
          {isLimitKnown && <SlotCounter maxCount={maxAliasesCount} usedCount={aliasesCount} />}
        </>
      )}
      <CreateAddressSheet
        ref={createSheet}
        onAliasesInfoPress={() => void infoSheet.current?.present()}
        onAliasTypePress={goToCreateAlias}
      />
      <AliasesInfoBottomSheet
        ref={infoSheet}
        maxCount={maxAliasesCount}
        onClose={() => void infoSheet.current?.dismiss()}
      />
      <ManageAliasSheet ref={manageSheet} />
      <AccessGate ref={gate} />
    </Page>
  );
}

function OtherAliases({
  aliases,
  onPress,
}: {
  /**
   * Pass them in the order in which they are to be drawn: the emojis are dealt out by position.
   */
  aliases: AliasRecord[];
  onPress: (alias: AliasRecord) => void;
}) {
  // Only short addresses have an entry. For the others `badge` is undefined, which leaves out both
  // the colours and the icon, so the avatar is drawn from the name. Ordinary addresses in between
  // don't use up an emoji: short, long, short gives 👑, none, 💎.
  const badges = getBadges(aliases);
  return aliases.map((alias, place) => {
    const badge = badges.get(alias.id);
    return (
      <View key={alias.id}>
        {place > 0 && <RowDivider start={68} />}
        <Touchable onPress={() => onPress(alias)}>
          <AliasIdentityRow
            address={alias.address}
            avatarColors={badge ? ['#683765', '#233468'] : undefined}
            avatarIcon={
              badge && (
                <Text allowFontScaling={false} style={styles.badge}>
                  {badge}
                </Text>
              )
            }
            isInactive={!alias.active}
            name={alias.name}
            showChevron
            showStatusDot
          />
        </Touchable>
      </View>
    );
  });
}

/**
 * The same two numbers feed the text and the bar: 3 used of 15 reads "3/15". The page draws the
 * counter only when the limit is known, so there is no case for an unknown maximum here.
 */
function SlotCounter({ usedCount, maxCount }: { usedCount: number; maxCount: number }) {
  const { colors } = useTheme();
  const isEnterprise = useAppSelector(userSelectors.isEnterprise);
  return (
    <View style={styles.counter}>
      <View style={styles.counterLine}>
        <Typography color={colors.textTertiary} style={styles.counterText} weight="500">
          {isEnterprise ? 'YOUR ALIASES' : 'YOUR FREE ALIASES'}
        </Typography>
        <Typography
          color={colors.textTertiary}
          style={styles.counterText}
        >{`${usedCount}/${maxCount}`}</Typography>
      </View>
      <UsageBar currentCount={usedCount} maxCount={maxCount} />
    </View>
  );
}

/**
 * Replaces the usual footer button while the known list has no other aliases. Both buttons call
 * `create`, so the same checks apply.
 */
function FirstAliasButton({ onPress }: { onPress: () => void }) {
  const { colors } = useTheme();
  return (
    <Touchable onPress={onPress} style={styles.first}>
      <SafeLinearGradient
        colors={[colors.staticBlack, colors.staticBlack, colors.staticNeon]}
        end={{ x: 1, y: 1 }}
        start={{ x: 0, y: 0 }}
        style={styles.firstFill}
      >
        <Typography color={colors.staticWhite} weight="500">
          Create your first alias
        </Typography>
      </SafeLinearGradient>
    </Touchable>
  );
}

/**
 * `first` clips its content because the gradient in `firstFill` has no rounded corners of its own.
 */
const styles = StyleSheet.create({
  badge: { fontSize: 20, lineHeight: 20 },
  counter: { gap: 8, paddingHorizontal: 16 },
  counterLine: { flexDirection: 'row', justifyContent: 'space-between' },
  counterText: { fontSize: 13, lineHeight: 18 },
  first: { borderRadius: 12, overflow: 'hidden' },
  firstFill: { height: 54, alignItems: 'center', justifyContent: 'center' },
});

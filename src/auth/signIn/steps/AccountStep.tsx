import { StyleSheet, View } from 'react-native';
import { BusinessBadge } from '@/accounts';
import { getAccountDisplay } from '@/accounts/accountDisplay';
import type { DeviceAccount } from '@/accounts/types';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { StepPage } from '../../wizard/StepPage';
import { WELCOME_TITLE } from './welcome';

const AVATAR_SIZE = 36;

interface AccountStepProps {
  accounts: readonly DeviceAccount[];
  canAddAccount: boolean;
  onSelectAccount: (userId: string) => void;
  onAnotherAccount: () => void;
}

export function AccountStep({
  accounts,
  canAddAccount,
  onSelectAccount,
  onAnotherAccount,
}: AccountStepProps) {
  const { colors } = useTheme();
  return (
    <StepPage title={WELCOME_TITLE} subtitle="Choose an account to sign in">
      <View style={[styles.list, { backgroundColor: colors.bgSurface }]}>
        {accounts.map((account, index) => (
          <View key={account.userId}>
            {index > 0 && <Separator />}
            <AccountRow account={account} onPress={() => onSelectAccount(account.userId)} />
          </View>
        ))}
        {canAddAccount && (
          <>
            <Separator />
            <Touchable onPress={onAnotherAccount} style={styles.row}>
              <View style={styles.icon}>
                <Icon name="another-account" color={colors.iconPrimary} size={24} />
              </View>
              <Typography weight="500">Another account</Typography>
            </Touchable>
          </>
        )}
      </View>
    </StepPage>
  );
}

function AccountRow({ account, onPress }: { account: DeviceAccount; onPress: () => void }) {
  const { colors } = useTheme();
  const { name, address } = getAccountDisplay(account);
  return (
    <Touchable onPress={onPress} style={styles.row}>
      <Avatar name={name} size={AVATAR_SIZE} />
      <View style={styles.texts}>
        <View style={styles.nameRow}>
          <Typography weight="600" numberOfLines={1} style={styles.name}>
            {name}
          </Typography>
          {account.isEnterpriseUser && <BusinessBadge />}
        </View>
        <Typography variant="body2" color={colors.textTertiary} numberOfLines={1}>
          {address}
        </Typography>
      </View>
    </Touchable>
  );
}

function Separator() {
  const { colors } = useTheme();
  return <View style={[styles.separator, { backgroundColor: colors.borderDividerStroke }]} />;
}

const styles = StyleSheet.create({
  list: { borderRadius: 16, overflow: 'hidden' },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 64,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  icon: { alignItems: 'center', width: AVATAR_SIZE },
  texts: { flex: 1 },
  nameRow: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  name: { flexShrink: 1 },
  separator: { height: StyleSheet.hairlineWidth, marginLeft: 16 + AVATAR_SIZE + 12 },
});

/*
 * Shows who is signed in at the top of the list, with two separate touch areas side by side: the
 * name and address call `onPress`, and the button at the end copies the address. Both texts come
 * from the store and have fallbacks, so the row can be drawn before they are known.
 */
import { StyleSheet, View } from 'react-native';
import { userSelectors } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { Touchable } from '@/ui/controls';
import { useCopied, useHaptics } from '@/ui/hooks';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { copyText, showSuccessToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';

/** The account's name and main address, with a button that copies the address. */
export function OwnAddress({ onPress }: { onPress: () => void }) {
  const { colors } = useTheme();
  const { triggerLight } = useHaptics();
  const address = useAppSelector(userSelectors.getMainAddress) ?? '';
  const [isCopied, markCopied] = useCopied(2000);
  // `||` also replaces an empty name, which `??` would let through, so the avatar and the title
  // have some text to show.
  const name = useAppSelector(userSelectors.getVisibleName) || 'User';
  const copy = async () => {
    // A copy that didn't succeed ends here, and the icon stays as it was. Only a success vibrates,
    // changes the icon to a checkmark and shows the toast.
    if (!(await copyText(address))) return;
    triggerLight();
    markCopied();
    showSuccessToast('Email address copied to clipboard');
  };
  return (
    <View style={styles.own}>
      <Touchable onPress={onPress} style={styles.identity}>
        <Avatar name={name} />
        <View style={styles.texts}>
          <Typography numberOfLines={1} weight="500">
            {name}
          </Typography>
          <Typography color={colors.textTertiary} numberOfLines={1} variant="body2">
            {address}
          </Typography>
        </View>
      </Touchable>
      <Touchable accessibilityLabel="Copy email address" onPress={copy} style={styles.copy}>
        <Icon name={isCopied ? 'checkmark' : 'copy'} size={22} />
      </Touchable>
    </View>
  );
}

const styles = StyleSheet.create({
  own: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16, paddingRight: 4 },
  identity: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 56 },
  texts: { flex: 1 },
  copy: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
});

/*
 * Asks for the account password and checks it by trying to open the user's own phrase with it.
 * `PasswordForm` collects the text and calls `submit`; a wrong password ends in a thrown error, a
 * correct one goes on to `onSubmit`. The opened phrase isn't kept here, as only the comparison
 * with null matters.
 */
import { StyleSheet, View } from 'react-native';
import { userSelectors } from '@/accounts/userSelectors';
import { openOwnPhrase } from '@/auth/credentials/openOwnPhrase';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { PasswordForm } from '@/ui/inputs';
import { SheetScrollView } from '@/ui/sheets';
import { SheetBackButton } from './SheetBackButton';

interface V2VPasswordBottomSheetProps {
  /** Receives the account password after it has decrypted the seed phrase. */
  onSubmit: (password: string) => void;
  onBack: () => void;
  onClose: () => void;
}

/** Asks for the account password, which user-to-user encryption needs. */
export function V2VPasswordBottomSheet({ onSubmit, onBack, onClose }: V2VPasswordBottomSheetProps) {
  const dispatch = useAppDispatch();
  // Falls back to an empty name, so the form still renders when there is no main address.
  const username = useAppSelector(userSelectors.getMainAddress) ?? '';
  const submit = async (typed: string) => {
    // Passwords are stored without white space around them.
    const password = typed.trim();
    // Null means that the password didn't open the phrase. Throwing rejects the promise given to
    // `PasswordForm` and keeps `onSubmit` from running.
    if ((await dispatch(openOwnPhrase(password))) === null) {
      throw new Error('The password is incorrect. Please try again.');
    }
    // Passes on the trimmed password, the same text that was just checked.
    onSubmit(password);
  };
  return (
    <SheetScrollView>
      <View style={styles.back}>
        <SheetBackButton onPress={onBack} />
      </View>
      <PasswordForm
        title="Enable Secure Mode"
        text="To send Vorlix encrypted emails, you need to enable secure mode by entering the password for your account. This allows end-to-end encryption between Vorlix Mail users."
        username={username}
        placeholder="Enter your account password..."
        submitTitle="Enable Secure Mode"
        submitVariant="send"
        onSubmit={submit}
        onClose={onClose}
      />
    </SheetScrollView>
  );
}

const styles = StyleSheet.create({ back: { paddingHorizontal: 16, paddingBottom: 8 } });

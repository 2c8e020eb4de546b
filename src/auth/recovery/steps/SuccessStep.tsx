import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { AccountRestored } from '../AccountRestored';

interface SuccessStepProps {
  description?: string;
  onSignIn: () => void;
}

export function SuccessStep({ description, onSignIn }: SuccessStepProps) {
  return (
    <View style={styles.page}>
      <View style={styles.message}>
        <AccountRestored titleVariant="title" description={description} />
      </View>
      <Button title="Sign in now!" fullWidth onPress={onSignIn} />
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    width: '100%',
    maxWidth: 480,
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingBottom: 16,
  },
  message: { flex: 1, justifyContent: 'center' },
});

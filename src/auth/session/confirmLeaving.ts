import { VorlixAlert } from '@/ui/alerts';

/** For a wizard whose new account may exist without the device having heard of it. */
export function confirmLeaving(onLeave: () => void): void {
  VorlixAlert.alert(
    'Leave now?',
    'Your account may have been created already. If so, sign in with the password that you have just chosen.',
    [
      { text: 'Stay', style: 'cancel' },
      { text: 'Leave', onPress: onLeave },
    ],
  );
}

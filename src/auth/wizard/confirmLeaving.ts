import { VorlixAlert } from '@/ui/alerts';

const NOTES = {
  account:
    'Your account may have been created already. If so, sign in with the password that you have just chosen.',
  password:
    'Your password may have been changed already. If so, sign in with the one that you have just chosen.',
};

/**
 * Asks before the user leaves a wizard while it is unknown whether the service has taken the new account or password.
 */
export function confirmLeaving(onLeave: () => void, subject: keyof typeof NOTES = 'account'): void {
  VorlixAlert.alert('Leave now?', NOTES[subject], [
    { text: 'Stay', style: 'cancel' },
    { text: 'Leave', onPress: onLeave },
  ]);
}

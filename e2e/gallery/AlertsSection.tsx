/*
 * Draws a button for each kind of alert, from a bare notice to one shown above the app lock. The
 * static alerts sit in a table from button name to opener, while the lock entry needs the store's
 * dispatch and is therefore built inside the component and merged in at render.
 */
import { securityActions } from '@/auth/lock/securitySlice';
import { useAppDispatch } from '@/store/hooks';
import { VorlixAlert } from '@/ui/alerts';
import { GalleryButton } from './GalleryButton';

/**
 * Returns a handler instead of logging at once, so done('saved') can be handed over as onPress and
 * logs "saved" when it is called.
 */
const done = (what: string) => () => console.info(what);

const alerts: Record<string, () => void> = {
  Notice: () => VorlixAlert.alert('Message sent', 'Your message is on its way.'),
  Confirmation: () =>
    VorlixAlert.alert(
      'Log out?',
      'You will need your password to sign in again.',
      [
        { text: 'Cancel', style: 'cancel', onPress: done('cancelled') },
        { text: 'Log Out', style: 'destructive', onPress: done('logged out') },
      ],
      { onDismiss: done('dismissed') },
    ),
  'Three buttons': () =>
    VorlixAlert.alert('Save this draft?', undefined, [
      { text: 'Save draft', onPress: done('saved') },
      { text: 'Discard draft', style: 'destructive', onPress: done('discarded') },
      { text: 'Keep editing', style: 'cancel' },
    ]),
  'Must be answered': () =>
    VorlixAlert.alert('Session expired', 'Sign in again to go on.', [{ text: 'Sign in' }], {
      cancelable: false,
    }),
  'Long text': () => VorlixAlert.alert('Terms', 'A long story that goes on and on. '.repeat(60)),
  'Three at once': () => {
    // The three requests are made in one go, without waiting for a dismissal in between.
    for (const title of ['First', 'Second', 'Third']) {
      VorlixAlert.alert(title, undefined, undefined, { onDismiss: done(title) });
    }
  },
};

export function AlertsSection() {
  const dispatch = useAppDispatch();
  // The order matters: the first alert is requested before the PIN state changes, the second after
  // it and with isAboveLock.
  const lock = () => {
    VorlixAlert.alert('Under the lock');
    dispatch(securityActions.setPinCode('1234'));
    dispatch(securityActions.setPinChecked(false));
    // Turns back only the checked flag, so the PIN itself stays set afterwards.
    const unlock = () => dispatch(securityActions.setPinChecked(true));
    VorlixAlert.alert('Log out?', undefined, [{ text: 'Unlock', onPress: unlock }], { isAboveLock: true });
  };
  return Object.entries({ ...alerts, Locked: lock }).map(([name, show]) => (
    <GalleryButton key={name} name={name} onPress={show} />
  ));
}

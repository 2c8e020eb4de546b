import { VorlixAlert } from '@/ui/alerts';

/**
 * Asks before a letter leaves from an address that the user hasn't chosen. The recipient would learn that it belongs to
 * the same person as the one that was written to.
 */
export const askAboutSender = (reason: string, address: string, isMain: boolean): Promise<boolean> =>
  new Promise((resolve) =>
    VorlixAlert.alert(
      isMain ? 'Send from your main address?' : 'Send from this address?',
      `${reason} Your message would leave from ${address}.`,
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Send', onPress: () => resolve(true) },
      ],
      { onDismiss: () => resolve(false) },
    ),
  );

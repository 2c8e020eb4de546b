import { VorlixAlert } from '@/ui/alerts';
import type { WantedSender } from './findSender';

export const describeMissingSender = (wanted: WantedSender): string =>
  'address' in wanted
    ? `${wanted.address} is not one of your addresses any more.`
    : 'The address that this message was sent to can’t be found among yours.';

/**
 * Asks before a letter is sent from the main address instead of the wanted one. The recipient would learn that both
 * addresses belong to the user.
 */
export const askAboutSender = (wanted: WantedSender, mainAddress: string): Promise<boolean> =>
  new Promise((resolve) =>
    VorlixAlert.alert(
      'Send from your main address?',
      `${describeMissingSender(wanted)} Your message would leave from ${mainAddress}.`,
      [
        { text: 'Cancel', style: 'cancel' },
        { text: 'Send', onPress: () => resolve(true) },
      ],
      { onDismiss: () => resolve(false) },
    ),
  );

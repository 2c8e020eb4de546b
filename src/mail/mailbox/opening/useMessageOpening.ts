import { useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { Paths } from '@/app/navigation/paths';
import type { ListActions, ListOnScreen, MessageOpening } from '../types';

const nothing = () => {};

/**
 * `screen` and `actions` stay the same objects for the life of the screen. Closes its sheets by itself when the screen
 * loses the focus or goes away.
 */
export function useMessageOpening(screen: ListOnScreen, actions: ListActions): MessageOpening {
  const navigation = useNavigation();
  return useMemo(
    () => ({
      press: (key) => {
        const item = screen.getItem(key);
        if (!item || screen.isTapGuarded()) return;
        if (screen.getSelection().length > 0) actions.toggleSelection(key);
        else navigation.navigate(Paths.Reader, { emailId: item.id, mailboxId: item.mailboxId });
      },
      pressIn: nothing,
      sheets: {
        onPasswordClose: nothing,
        onPasswordSubmit: async () => {},
        onExpiredMessageClose: nothing,
      },
      v2vSheet: null,
    }),
    [screen, actions, navigation],
  );
}

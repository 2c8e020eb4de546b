import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getBottomToolbarControlsTop } from '@/mail/mailbox/toolbar/toolbarGeometry';
import { Toaster, useToastBottomChromeVisible } from '@/ui/toasts';

const TOAST_GAP = 12;

/** Shows every toast, clear of the system's bars and of a toolbar below. */
export function ThemedToaster() {
  const insets = useSafeAreaInsets();
  const isAboveToolbar = useToastBottomChromeVisible();
  const bottom = isAboveToolbar ? getBottomToolbarControlsTop(insets.bottom) : insets.bottom;
  return <Toaster bottomOffset={bottom + TOAST_GAP} />;
}

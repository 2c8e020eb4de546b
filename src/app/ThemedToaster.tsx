import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { getBottomToolbarControlsTop } from '@/mail/mailbox/toolbar/toolbarGeometry';
import { Toaster, useToastBottomChromeVisible } from '@/ui/toasts';

const TOAST_GAP = 12;
/** Of the row with "Back" that most screens begin with, and of the mailbox's header with the buttons for a selection. */
const HEADER_HEIGHTS = { plain: 52, mailbox: 118 };

/** Shows every toast, clear of the system's bars and of a toolbar below. */
export function ThemedToaster() {
  const insets = useSafeAreaInsets();
  const isAboveToolbar = useToastBottomChromeVisible();
  const bottom = isAboveToolbar ? getBottomToolbarControlsTop(insets.bottom) : insets.bottom;
  const header = isAboveToolbar ? HEADER_HEIGHTS.mailbox : HEADER_HEIGHTS.plain;
  return <Toaster topOffset={insets.top + header + TOAST_GAP} bottomOffset={bottom + TOAST_GAP} />;
}

/*
 * Offers one button for each kind of toast, built from a table that maps the name of a button to a
 * function that shows the toast. Actions on a toast, such as undoing or viewing, and its closing
 * are written to the console.
 */
import {
  showBlacklistToast,
  showCopyToast,
  showErrorToast,
  showInfoToast,
  showMessageSentToast,
  showProcessingToast,
  showSecureIsEnabledToast,
  showSelectionLimitToast,
  showSuccessToast,
  showUndoToast,
} from '@/ui/toasts';
import { GalleryButton } from './GalleryButton';

/**
 * Builds the callback ahead of time; the text is logged when the toast calls it.
 */
const done = (what: string) => () => console.info(what);

/**
 * The entries are functions, so loading the module shows no toast. The buttons follow the order
 * written here.
 */
const toasts: Record<string, () => void> = {
  Success: () => showSuccessToast('Folder created'),
  Error: () =>
    showErrorToast('The message could not be moved. Check your connection and try again in a moment.'),
  Information: () => showInfoToast('alice@vorlix.example was signed out'),
  'Selection limit': () => showSelectionLimitToast('You can select up to 50 messages'),
  Copy: () => showCopyToast(),
  'Message sent': () => showMessageSentToast('Message sent', done('viewed')),
  'Secure mode': () => showSecureIsEnabledToast('Secure mode is on'),
  'Processing voice': () => showProcessingToast('Uploading the recording'),
  'Processing text': () => showProcessingToast('Processing text, please wait', 'text-to-voice'),
  // The second argument picks the look of the same processing toast; 'Processing voice' leaves it
  // out and gets the default.
  Spinner: () => showProcessingToast('One moment', 'spinner'),
  Blocked: () => showBlacklistToast(),
  // Differs from the entry above only in the argument false, which replaces the default.
  Unblocked: () => showBlacklistToast(false),
  'Undo move': () =>
    showUndoToast({
      title: 'Moved to Trash',
      showTimer: false,
      onUndo: done('undone'),
      onClose: done('committed'),
    }),
  'Undo delete': () =>
    showUndoToast({ title: 'Deleted forever', onUndo: done('undone'), onClose: done('committed') }),
  'Undo send': () =>
    showUndoToast({
      title: 'Message sent',
      autoCloseMs: 7000,
      onUndo: done('undone'),
      onView: done('viewed'),
      onClose: done('committed'),
    }),
};

/**
 * A component may return an array, and the unique names give the keys it needs. Whatever a button
 * passes to its handler is dropped, since the entries take no parameters.
 */
export function ToastsSection() {
  return Object.entries(toasts).map(([name, show]) => (
    <GalleryButton key={name} name={name} onPress={show} />
  ));
}

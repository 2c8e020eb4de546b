/*
 * Sends a tapped link one of three ways: the addresses for changing the password lead to the
 * account screen, "mailto:" links to the composer, and the rest to openEmailLink together with the
 * letter's HTML.
 */
import { useNavigation } from '@react-navigation/native';
import { openEmailLink } from '@/mailSafety/links/openEmailLink';
import { Paths } from '@/navigation/paths';
import { useStableCallback } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import { isChangePasswordUrl } from './changePasswordLink';
import { isMailtoUrl, readMailtoRecipients } from './mailtoRecipients';

/**
 * Returns the function that opens a tapped link. Some links lead into the application; all others are checked for
 * deception first.
 */
export function useOpenLink(html: string): (url: string, texts?: readonly string[]) => void {
  const navigation = useNavigation();
  const write = (url: string) => {
    // A broken escape such as "%zz" makes the decoding throw, which ends in the toast. A link
    // without an address, such as "mailto:?subject=Hi", gives an empty list and opens nothing.
    try {
      const to = readMailtoRecipients(url);
      if (to.length > 0) navigation.navigate(Paths.Composer, { mode: 'new', data: { to } });
    } catch {
      showErrorToast('Could not open composer for this email address.');
    }
  };
  return useStableCallback((url: string, texts?: readonly string[]) => {
    if (isChangePasswordUrl(url)) navigation.navigate(Paths.Account, { triggerChangePassword: true });
    else if (isMailtoUrl(url)) write(url);
    else openEmailLink(url, html, texts);
  });
}

import { writeClipboard } from '@/platform/clipboard';
import { showErrorToast } from './showToasts';

interface CopyOptions {
  /** For passwords and recovery phrases: the phone shows no preview of them. */
  isSecret?: boolean;
  /** What the user is told if the device refuses. */
  failure?: string;
}

/** Puts a text on the clipboard. Resolves to false if the device refused, which the user has then been told. */
export async function copyText(
  text: string,
  { isSecret = false, failure = "Couldn't copy. Please try again." }: CopyOptions = {},
): Promise<boolean> {
  const isCopied = await writeClipboard(text, { isSecret });
  if (!isCopied) showErrorToast(failure);
  return isCopied;
}

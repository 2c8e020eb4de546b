import { guardAccount } from '@/accounts/accountGuard';
import { letOut } from '@/accounts/wayOut';
import { analytics } from '@/analytics';
import {
  AttachmentError,
  getAttachmentErrorMessage,
  isAttachmentCanceled,
} from '@/attachments/attachmentError';
import { ensureAttachmentFile, getAttachmentKey, isAttachmentBusy } from '@/attachments/cache';
import { getNameEnding } from '@/attachments/fileTypes';
import type { AttachmentAuth, AttachmentRef, LocalAttachmentFile } from '@/attachments/types';
import { VorlixAlert } from '@/ui/alerts/alertQueue';
import {
  copyImageToClipboard,
  isPhotoLibraryPermissionError,
  openAttachmentPreview,
  saveAttachmentToDownloads,
  saveAttachmentToPhotos,
  saveAttachmentWithPicker,
  shareAttachmentFile,
} from './fileOperations';

export type AttachmentActionMode = 'downloads' | 'picker' | 'share' | 'photos' | 'copy';

/** How the user hears of an action's end. */
export interface ActionReport {
  error: (text: string) => void;
  success: (text: string) => void;
}

interface ActionOptions {
  auth: AttachmentAuth;
  report: ActionReport;
  /** Whoever asked shows the success by itself. */
  quiet?: boolean;
}

/** A name without a dot counts as a type. */
const getFileType = (fileName: string) => getNameEnding(fileName) || 'unknown';

export const noteAttachmentOpen = ({ fileName }: AttachmentRef): void =>
  analytics.logAttachmentOpen({ fileType: getFileType(fileName) });

/** The action's outcome: the text that says what was achieved, or the reason why there is none. */
type Outcome = { text?: string } | 'refused' | 'dismissed';

async function perform(mode: AttachmentActionMode, file: LocalAttachmentFile): Promise<Outcome> {
  switch (mode) {
    case 'share':
      await shareAttachmentFile(file);
      return {};
    case 'copy':
      await copyImageToClipboard(file);
      return { text: 'Image copied' };
    case 'photos':
      await saveAttachmentToPhotos(file);
      return { text: 'Saved to Photos' };
    case 'picker':
      return (await saveAttachmentWithPicker(file)) ? { text: 'File saved' } : 'dismissed';
    default:
      return (await saveAttachmentToDownloads(file)) ? { text: 'Saved to Downloads' } : 'refused';
  }
}

/**
 * Fetches the file where it isn't here yet, and does with it what the user wants. Resolves to the text that says what
 * was achieved, if there is one to show. Failures are told, never thrown.
 */
export async function runAttachmentAction(
  ref: AttachmentRef,
  mode: AttachmentActionMode,
  { auth, report, quiet = false }: ActionOptions,
): Promise<string | undefined> {
  const guard = guardAccount();
  try {
    const file = await ensureAttachmentFile(ref, auth);
    const outcome = await letOut(guard, () => perform(mode, file), { isSilent: mode === 'downloads' });
    if (!outcome || outcome === 'dismissed') return undefined;
    if (outcome === 'refused') {
      report.error('Storage permission is required to save files');
      return undefined;
    }
    if (outcome.text && !quiet) report.success(outcome.text);
    if (mode !== 'copy') analytics.logAttachmentDownload({ fileType: getFileType(ref.fileName) });
    return outcome.text;
  } catch (error) {
    if (guard.isCurrent() && !isAttachmentCanceled(error)) report.error(describeFailure(error, mode));
    return undefined;
  }
}

function describeFailure(error: unknown, mode: AttachmentActionMode): string {
  if (isPhotoLibraryPermissionError(error)) return 'Allow access to Photos in Settings to save images';
  if (error instanceof AttachmentError) return getAttachmentErrorMessage(error);
  console.warn('[Attachments] The device did not take a file', error);
  return mode === 'copy'
    ? "Couldn't copy the image. Please try again."
    : "Couldn't save the file. Please try again.";
}

/** Asks what to do with the file. */
export function chooseAttachmentAction(ref: AttachmentRef, options: ActionOptions): void {
  const run = (mode: AttachmentActionMode) => () => void runAttachmentAction(ref, mode, options);
  VorlixAlert.alert(ref.fileName, undefined, [
    { text: 'Cancel', style: 'cancel' },
    { text: 'Save to Downloads', onPress: run('downloads') },
    { text: 'Choose save location', onPress: run('picker') },
    { text: 'Share…', onPress: run('share') },
  ]);
}

/**
 * Opens the file in the system's viewer. What no viewer takes can still be saved or shared. A second tap while the file
 * is on its way does nothing, and neither does a file that comes when `isWanted` no longer holds.
 */
export async function openInSystemViewer(
  ref: AttachmentRef,
  options: ActionOptions & { isWanted: () => boolean },
): Promise<void> {
  if (isAttachmentBusy(getAttachmentKey(ref))) return;
  const guard = guardAccount();
  const isWanted = () => guard.isCurrent() && options.isWanted();
  let file: LocalAttachmentFile;
  try {
    file = await ensureAttachmentFile(ref, options.auth);
  } catch (error) {
    if (isWanted() && !isAttachmentCanceled(error)) options.report.error(getAttachmentErrorMessage(error));
    return;
  }
  try {
    await letOut(guard, async () => options.isWanted() && openAttachmentPreview(file));
  } catch {
    if (isWanted()) chooseAttachmentAction(ref, options);
  }
}

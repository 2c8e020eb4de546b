import { guardAccount } from '@/accounts/accountGuard';
import { leaveWhenUnlocked } from '@/accounts/leavingApp';
import { analytics } from '@/analytics';
import { VorlixAlert } from '@/ui/alerts/alertQueue';
import { AttachmentError, getAttachmentErrorMessage, isAttachmentCanceled } from '../attachmentError';
import { ensureAttachmentFile, getAttachmentKey, isAttachmentBusy } from '../cache';
import { getNameEnding } from '../fileTypes';
import type { AttachmentAuth, AttachmentRef, LocalAttachmentFile } from '../types';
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

/** Tells the user how an action has ended. */
export interface ActionReport {
  error: (text: string) => void;
  success: (text: string) => void;
}

interface ActionOptions {
  auth: AttachmentAuth;
  report: ActionReport;
  /** The caller shows the success message itself. */
  quiet?: boolean;
}

/** For a name without a dot this is the whole name. */
const getFileType = (fileName: string) => getNameEnding(fileName) || 'unknown';

export const noteAttachmentOpen = ({ fileName }: AttachmentRef): void =>
  analytics.logAttachmentOpen({ fileType: getFileType(fileName) });

/**
 * How the action has ended: with a text for the user, without the user's permission, or because the user has cancelled
 * it.
 */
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
 * Downloads the file if needed and carries out the action. Resolves to the success message, if there is one. Failures
 * are reported and never thrown.
 */
export async function runAttachmentAction(
  ref: AttachmentRef,
  mode: AttachmentActionMode,
  { auth, report, quiet = false }: ActionOptions,
): Promise<string | undefined> {
  const guard = guardAccount();
  try {
    const file = await ensureAttachmentFile(ref, auth);
    const outcome = await leaveWhenUnlocked(guard, () => perform(mode, file), {
      isSilent: mode === 'downloads',
    });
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
  console.warn('[Attachments] The device could not save or open a file:', error);
  return mode === 'copy'
    ? "Couldn't copy the image. Please try again."
    : "Couldn't save the file. Please try again.";
}

/** Asks the user what to do with the file. */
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
 * Opens the file in one of the phone's viewers. If none accepts it, the user can save or share it. Does nothing while
 * the file is already loading, or if `isWanted` returns false when the file has arrived.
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
    await leaveWhenUnlocked(guard, async () => options.isWanted() && openAttachmentPreview(file));
  } catch {
    if (isWanted()) chooseAttachmentAction(ref, options);
  }
}

/*
 * Offers the sources for attachments and turns what a picker returns into the composer's
 * attachment records. One table serves both ends: its keys become the ids of the menu items, and
 * the chosen id leads back to the picker. The picker's outcome is then read twice, once for the
 * files and once for a message about what failed.
 */
import { UNKNOWN_MIME_TYPE, withFileExtension } from '@/attachments/fileTypes';
import { generateUUID } from '@/mail/outbox/generateUUID';
import type { ComposerAttachment } from '@/mail/outbox/types';
import {
  type PickedFile,
  type PickerFailure,
  type PickerOutcome,
  pickFiles,
  pickMedia,
  takeMedia,
} from '@/platform/filePickers';
import { iconMenuFields } from '@/ui/icons/registry';
import type { ContextMenuItem } from '@/ui/menu/types';

/**
 * The order of the entries is the order in the menu.
 */
const SOURCES = {
  'photo-library': { title: 'Photo library', icon: 'attach-photo', pick: pickMedia },
  'take-photo': { title: 'Take Photo or Video', icon: 'attach-camera', pick: takeMedia },
  'choose-files': { title: 'Choose files', icon: 'attach-files', pick: pickFiles },
} as const;

type Source = keyof typeof SOURCES;

/**
 * Looks at own keys only, so an inherited name such as 'toString' is no source.
 */
const isSource = (id: string): id is Source => Object.hasOwn(SOURCES, id);

export const getAttachMenu = (tintColor: string): ContextMenuItem[] =>
  Object.entries(SOURCES).map(([id, { title, icon }]) => ({ id, title, ...iconMenuFields(icon), tintColor }));

const MEDIA_FAILURES: Readonly<Record<PickerFailure, string>> = {
  camera_unavailable: 'Camera is not available on this device',
  permission: 'Allow access in Settings to attach photos',
  other: 'Failed to attach the selected media',
};

function toAttachment({ uri, name, mimeType, size = 0 }: PickedFile, source: Source): ComposerAttachment {
  // An empty type falls back too, as well as a missing one. The type is settled first because the
  // file name's extension depends on it.
  const type = mimeType || (source === 'choose-files' ? UNKNOWN_MIME_TYPE : 'image/jpeg');
  return { id: generateUUID(), filename: withFileExtension(name, type, uri), size, uri, type };
}

/**
 * Returns undefined when there is nothing to report, as after a cancelled pick. A failedCount of 2
 * gives 'Failed to attach 2 files'.
 */
function describeFailure(outcome: PickerOutcome, source: Source): string | undefined {
  if (outcome.kind === 'cancelled') return undefined;
  if (outcome.kind === 'picked') {
    const { failedCount } = outcome;
    if (failedCount === 0) return undefined;
    return failedCount === 1 ? 'Failed to attach a file' : `Failed to attach ${failedCount} files`;
  }
  return source === 'choose-files' ? 'Failed to attach the selected files' : MEDIA_FAILURES[outcome.reason];
}

/** Lets the user pick files from the chosen source. Unreadable files are left out, and `failure` tells the user. */
export async function pickAttachments(
  choice: string,
): Promise<{ attachments: ComposerAttachment[]; failure?: string }> {
  if (!isSource(choice)) return { attachments: [] };
  const outcome = await SOURCES[choice].pick();
  const files = outcome.kind === 'picked' ? outcome.files : [];
  return {
    attachments: files.filter(({ uri }) => uri).map((file) => toAttachment(file, choice)),
    failure: describeFailure(outcome, choice),
  };
}

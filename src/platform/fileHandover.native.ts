import { File, FileMode } from 'expo-file-system';
import { ResultCode, startActivityAsync } from 'expo-intent-launcher';
import { shareAsync } from 'expo-sharing';
import BlobUtil from 'react-native-blob-util';
import type {
  saveFileAs as saveInPage,
  shareFile as shareInPage,
  showFile as showInPage,
} from './fileHandover';
import { toFileUri } from './filePath';
import { duringSystemPrompt } from './systemPrompt';

export const showFile: typeof showInPage = async ({ path, mimeType }) => {
  await BlobUtil.android.actionViewIntent(path, mimeType);
};

export const shareFile: typeof shareInPage = ({ path, name, mimeType }) =>
  duringSystemPrompt(() => shareAsync(toFileUri(path), { mimeType, dialogTitle: name }));

export const saveFileAs: typeof saveInPage = async ({ path, name, mimeType }) => {
  const { resultCode, data } = await duringSystemPrompt(() =>
    startActivityAsync('android.intent.action.CREATE_DOCUMENT', {
      type: mimeType,
      category: 'android.intent.category.OPENABLE',
      extra: { 'android.intent.extra.TITLE': name },
    }),
  );
  if (resultCode !== ResultCode.Success || !data) return false;
  const document = new File(data);
  try {
    await fill(document, new File(toFileUri(path)));
  } catch (failure) {
    // The system has made the document already: an empty one would pass for the file.
    document.delete();
    throw failure;
  }
  return true;
};

const PIECE_BYTES = 1024 * 1024;

/** Piece by piece: neither the library nor the system copies into a document that another application keeps. */
async function fill(document: File, source: File): Promise<void> {
  const from = source.open(FileMode.ReadOnly);
  const to = document.open(FileMode.WriteOnly);
  try {
    for (let piece = from.readBytes(PIECE_BYTES); piece.length > 0; piece = from.readBytes(PIECE_BYTES)) {
      to.writeBytes(piece);
      // Between two pieces the user can go on.
      await new Promise((resolve) => setTimeout(resolve));
    }
  } finally {
    from.close();
    to.close();
  }
}

/*
 * Hands a file on a phone to another application, or saves a copy of it. Sharing and saving run
 * inside duringSystemPrompt, viewing doesn't.
 */
import { shareAsync } from 'expo-sharing';
import BlobUtil from 'react-native-blob-util';
import type {
  saveFileAs as saveInPage,
  shareFile as shareInPage,
  showFile as showInPage,
} from './fileHandover';
import { toFileUri } from './filePath';
import { phoneModule } from './phoneModule.native';
import { duringSystemPrompt } from './systemPrompt';

export const showFile: typeof showInPage = async ({ path, mimeType }) => {
  await BlobUtil.android.actionViewIntent(path, mimeType);
};

/**
 * Needs an encoded `file:` address, while the other two functions pass the plain path.
 */
export const shareFile: typeof shareInPage = ({ path, name, mimeType }) =>
  duringSystemPrompt(() => shareAsync(toFileUri(path), { mimeType, dialogTitle: name }));

export const saveFileAs: typeof saveInPage = ({ path, name }) =>
  duringSystemPrompt(() => phoneModule.saveAs(name, path));

import { getStringAsync, setStringAsync } from 'expo-clipboard';

export const readClipboard = (): Promise<string> => getStringAsync();

export async function writeClipboard(text: string): Promise<void> {
  await setStringAsync(text);
}

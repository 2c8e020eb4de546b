import { hashSHA256 } from '@/accounts/keys';
import {
  isInDownloads,
  requestDirectWriteStoragePermission,
  writeTextToDownloads,
} from '@/platform/downloads';
import { writePhraseWithNotice } from '@/ui/inputs/phraseNotice';

const BASE_NAME = 'Vorlix Mail Seed Phrase';
const MASK = '••••';
const LONGEST_SHOWN_END = 4;

/** Masks the address: the owner can still recognise it, but other applications that see the file can't read it. */
export function maskEmailForFileName(address: string): string {
  const at = address.lastIndexOf('@');
  const localPart = at < 0 ? address : address.slice(0, at);
  if (localPart === '') return address;
  const shown = Math.min(LONGEST_SHOWN_END, Math.max(0, localPart.length - 5));
  const end = localPart.slice(localPart.length - shown);
  return localPart.slice(0, 1) + MASK + end + address.slice(localPart.length);
}

export function buildSeedPhraseFileName(email: string): string {
  const address = email.trim().replace(/[/\\:*?"<>|]/g, '-');
  return address === '' ? `${BASE_NAME}.txt` : `${BASE_NAME} for ${maskEmailForFileName(address)}.txt`;
}

/** Never overwrites a file: one with the same name may hold the only copy of another account's phrase. */
async function findFreeName(name: string): Promise<string> {
  const stem = name.slice(0, -'.txt'.length);
  let free = name;
  for (let count = 1; await isInDownloads(free); count += 1) free = `${stem} (${count}).txt`;
  return free;
}

type SeedPhraseSaving = { kind: 'saved'; fileName: string } | { kind: 'not-permitted' | 'failed' };

/** The hash of the last saved address and phrase. */
let lastSaved = '';
const identify = (email: string, phrase: string) => hashSHA256(`${email}\n${phrase}`);

/** True if the last saved file holds this phrase, so that another try writes no second file. */
export const isSeedPhraseSaved = (email: string, phrase: string): boolean =>
  lastSaved === identify(email, phrase);

/** Writes the phrase into the device's Downloads folder. */
export async function saveSeedPhraseFile(email: string, phrase: string): Promise<SeedPhraseSaving> {
  try {
    if (!(await requestDirectWriteStoragePermission())) return { kind: 'not-permitted' };
    const name = await findFreeName(buildSeedPhraseFileName(email));
    const fileName = await writeTextToDownloads(name, writePhraseWithNotice(email, phrase));
    lastSaved = identify(email, phrase);
    return { kind: 'saved', fileName };
  } catch (error) {
    console.error('[Auth] The seed phrase could not be saved:', error);
    return { kind: 'failed' };
  }
}

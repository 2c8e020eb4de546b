import { fileSystem } from '@/platform/fileSystem';

const SPOKEN_FILE = /^tts_(\d+)\.mp3$/;
const startedAt = Date.now();
let isSwept = false;

/** The path of a new speech file in the cache folder. */
export const createSpokenFilePath = (): string => `${fileSystem.CachesDirectoryPath}/tts_${Date.now()}.mp3`;

/**
 * Removes speech files that an earlier run left behind because it ended while playing. Files of this run have a later
 * time in their names.
 */
export async function removeFormerSpokenFiles(): Promise<void> {
  if (isSwept) return;
  isSwept = true;
  const folder = fileSystem.CachesDirectoryPath;
  try {
    // In a browser the folder doesn't exist before its first file.
    if (!(await fileSystem.exists(folder))) return;
    const files = await fileSystem.readDir(folder);
    const former = files.filter(({ name }) => Number(SPOKEN_FILE.exec(name)?.[1]) < startedAt);
    await Promise.all(former.map(({ path }) => fileSystem.unlink(path)));
  } catch (error) {
    console.warn('[Voice] Could not remove the speech files of an earlier run:', error);
  }
}

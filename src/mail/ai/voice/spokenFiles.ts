import { fileSystem } from '@/platform/fileSystem';

const SPOKEN_FILE = /^tts_(\d+)\.mp3$/;
const startedAt = Date.now();
let isSwept = false;

/** A letter that is being read aloud lies in the cache folder. */
export const createSpokenFilePath = (): string => `${fileSystem.CachesDirectoryPath}/tts_${Date.now()}.mp3`;

/** The application may have ended in the middle of a letter. Whatever it plays now has a later name. */
export async function removeFormerSpokenFiles(): Promise<void> {
  if (isSwept) return;
  isSwept = true;
  const folder = fileSystem.CachesDirectoryPath;
  try {
    // A browser makes it with the first file.
    if (!(await fileSystem.exists(folder))) return;
    const files = await fileSystem.readDir(folder);
    const former = files.filter(({ name }) => Number(SPOKEN_FILE.exec(name)?.[1]) < startedAt);
    await Promise.all(former.map(({ path }) => fileSystem.unlink(path)));
  } catch (error) {
    console.warn('[Voice] What was read aloud before may still be on the device:', error);
  }
}

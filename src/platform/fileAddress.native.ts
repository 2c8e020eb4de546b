import { toFileUri } from './filePath';

/** Views open `file:` addresses themselves. */
export const createFileAddress = async (path: string): Promise<string> => toFileUri(path);

export function releaseFileAddress(_address: string): void {}

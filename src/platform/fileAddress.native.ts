/** Views open `file:` addresses themselves. */
export const createFileAddress = async (uri: string): Promise<string> => uri;

export function releaseFileAddress(_address: string): void {}

import type { RemoteValues } from '@/platform/remoteConfig';

/** Values that are JSON become what they say, others stay texts. An empty one sets nothing. */
export function parseRemoteConfigGetAll(values: RemoteValues): Record<string, unknown> {
  const parsed: Record<string, unknown> = {};
  for (const [key, text] of Object.entries(values)) {
    if (text !== '') parsed[key] = parseValue(text);
  }
  return parsed;
}

function parseValue(text: string): unknown {
  try {
    return JSON.parse(text);
  } catch {
    return text;
  }
}

import type { RemoteValues } from '@/platform/remoteConfig';

/** Parses values that are JSON and keeps others as texts. Empty values are left out. */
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

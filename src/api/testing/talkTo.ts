/** The modules under test read their addresses when they are loaded: call this before. */
export function talkTo(origin: string): void {
  process.env.APP_MANIFEST = JSON.stringify({
    extra: { API_BASE_URL: origin, WS_BASE_URL: origin, IDENTITY_BASE_URL: `${origin}/identity` },
  });
}

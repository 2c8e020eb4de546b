/** Sets the service's address. Call this before the modules under test are loaded, since they read it then. */
export function talkTo(origin: string): void {
  process.env.APP_MANIFEST = JSON.stringify({
    extra: { API_BASE_URL: origin, WS_BASE_URL: origin, IDENTITY_BASE_URL: `${origin}/identity` },
  });
}

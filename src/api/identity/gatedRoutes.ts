/** Requests that are sent with a context ticket from the start. */
const GATED_ROUTES: readonly (readonly [method: string, path: RegExp])[] = [
  ['POST', /^\/v1\/auth\/sign-in(-seed)?$/],
  ['DELETE', /^\/v1\/auth\/2fa\/totp$/],
  ['POST', /^\/v1\/auth\/recovery$/],
  ['POST', /^\/v1\/auth\/recovery-email\/(initiate|reset-password)$/],
  ['POST', /^\/v1\/messages\/password-encrypted\/reply$/],
  ['POST', /^\/v1\/enterprise-registration\/[^/]+\/(plan|domain|complete)$/],
  ['POST', /^\/v1\/members(\/bulk)?$/],
  ['POST', /^\/v1\/domains\/connect$/],
];

/**
 * Method and path must both match: a POST to /v1/members is gated, a GET to the same path is not.
 * A missing method counts as GET.
 */
export function isGatedRoute(request: { url: string; method?: string }): boolean {
  const method = (request.method ?? 'GET').toUpperCase();
  // The patterns end with $, so the query is cut off first; with it, /v1/members?x=1 would match
  // none of them.
  const path = request.url.split('?', 1)[0] ?? '';
  return GATED_ROUTES.some(([gatedMethod, pattern]) => gatedMethod === method && pattern.test(path));
}

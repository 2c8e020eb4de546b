/** `fetch` with the service's cookies, which hold the sessions; pages on another port than the service need it said. */
export const httpFetch: typeof fetch = (input, init) => fetch(input, { ...init, credentials: 'include' });

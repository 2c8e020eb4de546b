/** How a request is started that asks the service whatever the cache holds, and that nobody goes on watching. */
export const ANEW = { forceRefetch: true, subscribe: false } as const;

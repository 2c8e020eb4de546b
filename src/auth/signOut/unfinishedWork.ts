const registered = new Set<() => Promise<unknown>>();

/** For what must reach the service before the session ends, such as a letter that is being sent: a logout waits for it. */
export function finishBeforeLogout(finish: () => Promise<unknown>): () => void {
  registered.add(finish);
  return () => {
    registered.delete(finish);
  };
}

export async function finishWork(): Promise<void> {
  await Promise.allSettled([...registered].map((finish) => finish()));
}

/** How far the service's clock is ahead of the device's, which its user may have set. */
let lead = 0;

/** `date`: what an answer of the service says of its own time, where a browser lets it be read. */
export function noteServiceTime(date: string | null): void {
  const time = Date.parse(date ?? '');
  if (!Number.isNaN(time)) lead = time - Date.now();
}

/** In milliseconds since the epoch: for what the service takes only while it is fresh. */
export const getServiceTime = (): number => Date.now() + lead;

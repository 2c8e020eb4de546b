/** How far the service's clock is ahead of the device's, which the user may have set wrongly. */
let lead = 0;

/** `date` is the header of an answer. Browsers don't always let a page read it. */
export function noteServiceTime(date: string | null): void {
  const time = Date.parse(date ?? '');
  if (!Number.isNaN(time)) lead = time - Date.now();
}

/** In milliseconds since the epoch. For signatures and the like, which the service accepts only for a short time. */
export const getServiceTime = (): number => Date.now() + lead;

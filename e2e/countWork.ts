import type { Frame, Page } from 'playwright-core';

/**
 * Counts how long the page's main thread works, in milliseconds. Unlike the time that passes, this doesn't grow on a
 * busy machine. Give it the `frame` for a sandboxed one: the ordinary Chromium runs those on a thread of their own.
 */
export async function countWork(page: Page, frame?: Frame): Promise<() => Promise<number>> {
  const context = page.context();
  // The headless shell has one thread for both, and no session for a frame.
  const session = await context.newCDPSession(frame ?? page).catch(() => context.newCDPSession(page));
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  const read = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return (metrics.find(({ name }) => name === 'TaskDuration')?.value ?? 0) * 1000;
  };
  const start = await read();
  return async () => (await read()) - start;
}

import type { Page } from 'playwright-core';

export interface Place {
  x: number;
  y: number;
}

/** A finger on the page: Playwright itself only taps. */
export async function putFinger(page: Page, start: Place) {
  const session = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Place[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints });
  let place = start;
  await send('touchStart', [place]);
  return {
    /** In steps of a frame each, as a finger goes. */
    async moveTo(end: Partial<Place>, steps = 10): Promise<void> {
      const from = place;
      const to = { ...place, ...end };
      for (let step = 1; step <= steps; step += 1) {
        const part = step / steps;
        place = { x: from.x + (to.x - from.x) * part, y: from.y + (to.y - from.y) * part };
        await send('touchMove', [place]);
        await page.evaluate(() => new Promise((frame) => requestAnimationFrame(frame)));
      }
    },
    /** Without speed: a finger that rests before it lifts throws nothing. */
    async rest(): Promise<void> {
      await page.evaluate(() => new Promise((done) => setTimeout(done, 120)));
    },
    lift: () => send('touchEnd', []),
  };
}

export async function swipe(page: Page, start: Place, end: Partial<Place>): Promise<void> {
  const finger = await putFinger(page, start);
  await finger.moveTo(end);
  await finger.rest();
  await finger.lift();
}

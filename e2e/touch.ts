import type { Locator, Page } from 'playwright-core';

export interface Place {
  x: number;
  y: number;
}

/** Where a thing lies once it has come to rest and nothing covers it. */
export async function findPlace(thing: Locator): Promise<Place & { width: number; height: number }> {
  await thing.click({ trial: true });
  const box = await thing.boundingBox();
  if (!box) throw new Error(`Not on screen: ${thing}`);
  return box;
}

/** Where a finger presses it. */
export async function findMiddle(thing: Locator): Promise<Place> {
  const { x, y, width, height } = await findPlace(thing);
  return { x: x + width / 2, y: y + height / 2 };
}

/** Names the control that another tap there would press. */
export const readTarget = (page: Page, place: Place): Promise<string> =>
  page.evaluate(
    ({ x, y }) => document.elementFromPoint(x, y)?.closest('[role="button"]')?.ariaLabel ?? '',
    place,
  );

/** Opens a row of the folder whose tab was just pressed: taps count only once its page has come to rest. */
export async function tapAfterPaging(page: Page, row: Locator): Promise<void> {
  await findPlace(row);
  await page.waitForTimeout(500);
  await row.click();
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

/** The second tap follows before the page has drawn what the first one did. */
export async function doubleTap(page: Page, place: Place): Promise<void> {
  const session = await page.context().newCDPSession(page);
  const taps = (['touchStart', 'touchEnd', 'touchStart', 'touchEnd'] as const).map((type) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints: type === 'touchStart' ? [place] : [] }),
  );
  await Promise.all(taps);
}

export async function swipe(page: Page, start: Place, end: Partial<Place>): Promise<void> {
  const finger = await putFinger(page, start);
  await finger.moveTo(end);
  await finger.rest();
  await finger.lift();
}

import type { Locator, Page } from 'playwright-core';

interface Place {
  x: number;
  y: number;
}

/** The place of an element, as soon as it has stopped moving and nothing covers it. */
export async function findPlace(thing: Locator): Promise<Place & { width: number; height: number }> {
  await thing.click({ trial: true });
  const box = await thing.boundingBox();
  if (!box) throw new Error(`Not on screen: ${thing}`);
  return box;
}

/** The middle of an element. */
export async function findMiddle(thing: Locator): Promise<Place> {
  const { x, y, width, height } = await findPlace(thing);
  return { x: x + width / 2, y: y + height / 2 };
}

/** The name of the button that a tap at this place would press; empty without one. */
export const readTarget = (page: Page, place: Place): Promise<string> =>
  page.evaluate(
    ({ x, y }) => document.elementFromPoint(x, y)?.closest('[role="button"]')?.ariaLabel ?? '',
    place,
  );

/** Opens a row right after a change of folders. Taps count only when the new page has stopped moving. */
export async function tapAfterPaging(page: Page, row: Locator): Promise<void> {
  await findPlace(row);
  await page.waitForTimeout(500);
  await row.click();
}

/** Puts a finger on the page, which can move and rest. Playwright itself only taps. */
export async function putFinger(page: Page, start: Place) {
  const session = await page.context().newCDPSession(page);
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', touchPoints: Place[]) =>
    session.send('Input.dispatchTouchEvent', { type, touchPoints });
  let place = start;
  await send('touchStart', [place]);
  return {
    /** Moves one step in each frame, as a real finger does. */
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
    /** Waits until the finger has no speed any more, so that lifting it throws nothing. */
    async rest(): Promise<void> {
      await page.evaluate(() => new Promise((done) => setTimeout(done, 120)));
    },
    lift: () => send('touchEnd', []),
  };
}

/** Taps twice, the second time before the page has drawn the effect of the first. */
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

import type { Browser, CDPSession } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import type { Memory } from './readMailOnce';

/** What a page finds when it opens an address. */
export interface Visit {
  url: string;
  /** Runs in the page before anything of it. */
  script: string;
  /** Holds once in the page: then the visit ends. */
  isOver: string;
  memory?: Memory;
}

/**
 * Opens an address in a page to which no debugger listens. With one, the engine reads all code once more at the first
 * error, however soon that is caught, to say in which line it happened: that cost the more, the more code a page has.
 * The browser's tests know nothing of a context that was not made through them, and leave its pages alone.
 */
export async function visitQuietly(browser: Browser, { url, script, isOver, memory }: Visit): Promise<void> {
  const session = await browser.newBrowserCDPSession();
  const { browserContextId } = await session.send('Target.createBrowserContext');
  const { cookies, origins } = memory ?? { cookies: [], origins: [] };
  await session.send('Storage.setCookies', { browserContextId, cookies });
  const { targetId } = await session.send('Target.createTarget', { url: 'about:blank', browserContextId });
  const { sessionId } = await session.send('Target.attachToTarget', { targetId });
  const ask = askPage(session, sessionId);
  await ask('Emulation.setDeviceMetricsOverride', {
    ...PHONE.viewport,
    deviceScaleFactor: PHONE.deviceScaleFactor,
    mobile: PHONE.isMobile,
  });
  await ask('Emulation.setTouchEmulationEnabled', { enabled: PHONE.hasTouch });
  await ask('Page.enable');
  const remember = `for (const { origin, localStorage: values } of ${JSON.stringify(origins)})
    if (location.origin === origin) for (const { name, value } of values) localStorage.setItem(name, value);`;
  await ask('Page.addScriptToEvaluateOnNewDocument', { source: `${remember}\n${script}` });
  await ask('Page.navigate', { url });
  await ask('Runtime.evaluate', {
    expression: `new Promise((resolve) => {
      const look = () => (${isOver} ? resolve() : setTimeout(look, 50));
      look();
    })`,
    awaitPromise: true,
  });
  await session.send('Target.disposeBrowserContext', { browserContextId });
  await session.detach();
}

/** Sends commands to one page through the session of the browser. */
function askPage(session: CDPSession, sessionId: string) {
  let last = 0;
  return async (method: string, params: object = {}) => {
    const id = ++last;
    const answer = new Promise<void>((resolve, reject) => {
      session.on('Target.receivedMessageFromTarget', ({ message }) => {
        const { id: asked, error } = JSON.parse(message);
        if (asked !== id) return;
        if (error) reject(new Error(`${method}: ${error.message}`));
        else resolve();
      });
    });
    const message = JSON.stringify({ id, method, params });
    await session.send('Target.sendMessageToTarget', { sessionId, message });
    await answer;
  };
}

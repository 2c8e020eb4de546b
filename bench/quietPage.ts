import type { Browser, CDPSession } from 'playwright-core';
import { PHONE } from '../e2e/chromium';
import type { Memory } from './readMailOnce';

/** How to open a page, and when to leave it. */
interface Visit {
  url: string;
  /** Runs in the page before its own scripts. */
  script: string;
  /** An expression. When it becomes true in the page, the visit ends. */
  isOver: string;
  memory?: Memory;
}

/**
 * Opens an address in a page without a debugger. With one, the engine parses all code again at the first error, even a
 * caught one, to find its line: more code would cost more time. Playwright doesn't know contexts that it didn't create,
 * so it attaches none.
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

/** Sends commands to one page through the browser's session. */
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

/*
 * Serves the client's side of the identity check: it issues tickets, and shows a small captcha
 * page for a frame or a web view. The gate creates both tickets and captcha tokens; the routes
 * only validate input and pass results on. The captcha takes two pages, and the second reports the
 * token to whatever embeds it.
 */
import type { App } from '../../http/app';
import { refuseFields } from '../../http/refusal';
import { filledText, int, iso, optional, readBody, record } from '../../http/schema';
import type { IdentityGate } from '../../world/identity';

/**
 * Both limits are inclusive: a client id of 128 characters passes, one of 129 is refused.
 */
const LONGEST_CLIENT_ID = 128;
const LONGEST_APP_VERSION = 32;

/**
 * Both arguments go into the page unescaped, so `body` must be finished HTML and `script` finished
 * JavaScript. The script can call `tell`, which is defined before it and posts to the React Native
 * web view if there is one, otherwise to the parent frame.
 */
function captchaPage(body: string, script: string): string {
  return `<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<title>Captcha</title>
<style>
  body { margin: 0; min-height: 100vh; display: grid; place-items: center; font: 16px/1.5 system-ui, sans-serif; }
  main { padding: 24px; border-radius: 16px; background: #fff; color: #222; box-shadow: 0 8px 32px #0003; text-align: center; }
  button { min-height: 44px; padding: 0 20px; margin: 4px; border: 1px solid #999; border-radius: 12px; background: #fff; font: inherit; }
  button:first-of-type { background: #1c1c1e; color: #fff; }
</style>
<main>${body}</main>
<script>
  const tell = (text) => {
    if (window.ReactNativeWebView) window.ReactNativeWebView.postMessage(text);
    else window.parent.postMessage(text, '*');
  };
  ${script}
</script>
</html>`;
}

export function addIdentityRoutes(app: App, gate: IdentityGate): void {
  app.post('/identity/v1/collect', async (c) => {
    const clientId = c.req.header('x-client-id');
    // The header may be absent; then the gate gets `undefined` as the client id.
    if (clientId && clientId.length > LONGEST_CLIENT_ID) refuseFields(['x-client-id is too long']);
    const body = await readBody(c, {
      app_version: filledText,
      client_time: iso,
      screen: optional(record({ width: int, height: int })),
      locale: optional(record({ timezone: filledText, date_time_locale: filledText })),
    });
    if (body.app_version.length > LONGEST_APP_VERSION) refuseFields(['app_version is too long']);
    return c.json(gate.issueTicket(clientId));
  });

  app.get('/captcha', (c) =>
    c.html(
      captchaPage(
        `<p>Are you a person?</p><button id="verify">Verify</button><button id="close">Close</button>`,
        `tell('open');
  // A page of its own creates the token, so that its lifetime begins now and a sandboxed frame gets one too.
  document.getElementById('verify').onclick = () => location.replace('/captcha/solved' + location.search);
  document.getElementById('close').onclick = () => tell('challenge-closed');`,
      ),
    ),
  );

  // The first page carries its query string over, so the site key of the original frame arrives
  // here and the token is issued for it.
  app.get('/captcha/solved', (c) => {
    const token = gate.issueCaptchaToken(c.req.query('sitekey') ?? '');
    return c.html(captchaPage('<p>Thank you.</p>', `tell('${token}');`));
  });
}

/*
 * Serves the content that mails and the client refer to by address: templates as HTML, an update
 * package, and pictures. Icons come from a fixed set, while other pictures are drawn on request
 * from their name and size.
 */
import type { App } from '../../http/app';
import { notFound } from '../../http/refusal';
import { findIcon } from '../../seed/icons';
import { drawPicture } from '../../seed/pictures';
import { TEMPLATES } from '../../seed/templates';

const PICTURES = new Set(['icons', 'welcome', 'mail']);

/** A name like "harbour-1200x400.png" asks for that size. */
function sizeOf(name: string): { width: number; height: number } {
  // A side of five digits does not match, so "a-12345x10.png" gets the default of 160 by 160, like
  // a name without a size.
  const size = /-(\d{1,4})x(\d{1,4})\.\w+$/.exec(name);
  return size ? { width: Number(size[1]), height: Number(size[2]) } : { width: 160, height: 160 };
}

/** The content host: pictures, bodies of system messages and the update package. */
export function addContentRoutes(app: App): void {
  app.get('/content/templates/:name', (c) => {
    const template = TEMPLATES.get(c.req.param('name'));
    return template === undefined ? notFound() : c.html(template);
  });

  // The body is 262144 bytes of one repeated four-byte pattern, enough for a download but not an
  // installable package.
  app.get('/content/update/vorlixmail.apk', (c) =>
    c.body(Uint8Array.from(Buffer.alloc(256 * 1024, 'PK\x03\x04')), 200, {
      'content-type': 'application/vnd.android.package-archive',
    }),
  );

  // The pattern ".+" lets the name contain slashes.
  app.get('/content/:kind/:name{.+}', (c) => {
    if (!PICTURES.has(c.req.param('kind'))) notFound();
    const name = c.req.param('name');
    // An unknown icon name is no error: it falls through to a drawn PNG.
    const icon = c.req.param('kind') === 'icons' ? findIcon(name) : undefined;
    if (icon) return c.body(icon, 200, { 'content-type': 'image/svg+xml', 'cache-control': 'max-age=3600' });
    const { width, height } = sizeOf(name);
    return c.body(Uint8Array.from(drawPicture(name, width, height)), 200, {
      'content-type': 'image/png',
      'cache-control': 'max-age=3600',
    });
  });
}

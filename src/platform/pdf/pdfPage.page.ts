/*
 * Shows the delivered PDF as a strip of sheets and reports to the window around it. The library
 * parses the bytes in a worker, and an observer then tells each sheet when to draw or to drop its
 * drawing. Scrolling updates the remembered place and the reported page; a resize restores that
 * place and plans a new drawing. The report "loaded" comes at the end of the setup, "failed" when
 * a step before it throws.
 */
import { getDocument, PDFWorker } from 'pdfjs-dist/legacy/build/pdf.mjs';
import { PageSheet } from './pageSheet';
import { enlargeWithFingers } from './pageZoom';
import type { PdfDelivery, PdfReport } from './pdfMessages';

/** Defined by the page's first script. */
declare const pdfDelivery: PdfDelivery;

const report = (message: PdfReport, ports: MessagePort[] = []) =>
  window.parent.postMessage(message, '*', ports);

/** The page has no network, so the application reads the library's files for it. */
function readFile(name: string): Promise<Uint8Array> {
  // Each request has its own channel, so answers need no number and may come in any order.
  const { port1, port2 } = new MessageChannel();
  return new Promise((resolve, reject) => {
    port1.onmessage = ({ data }: MessageEvent<ArrayBuffer | null>) =>
      data ? resolve(new Uint8Array(data)) : reject(new Error(`${name} could not be read`));
    report({ type: 'file', name }, [port2]);
  });
}

/**
 * The library creates these three classes itself and calls `fetch` with a file's name. The folder
 * is added here, and for character maps the ending too.
 */
class CharacterMaps {
  fetch = async ({ name }: { name: string }) => ({
    cMapData: await readFile(`cmaps/${name}.bcmap`),
    isCompressed: true,
  });
}
class Fonts {
  fetch = ({ filename }: { filename: string }) => readFile(`standard_fonts/${filename}`);
}
class Decoders {
  fetch = ({ filename }: { filename: string }) => readFile(`wasm/${filename}`);
}

async function show({ worker, bytes }: PdfDelivery): Promise<void> {
  // The page's policy allows workers from blobs only.
  const reader = new Worker(URL.createObjectURL(new Blob([worker], { type: 'text/javascript' })));
  // With `useWorkerFetch` off, the worker leaves reading the library's files to this side, where
  // the factories pass it on to `readFile`.
  const pages = await getDocument({
    data: bytes,
    worker: PDFWorker.create({ port: reader }),
    // Most fonts that the document doesn't contain come from the device.
    useSystemFonts: true,
    useWorkerFetch: false,
    CMapReaderFactory: CharacterMaps,
    StandardFontDataFactory: Fonts,
    WasmFactory: Decoders,
    isEvalSupported: false,
  }).promise;

  const first = (await pages.getPage(1)).getViewport({ scale: 1 });
  const pageCount = pages.numPages;
  const sheets = Array.from(
    { length: pageCount },
    (_, index) => new PageSheet(pages, index + 1, first.width / first.height),
  );
  const strip = document.getElementById('strip')!;
  strip.append(...sheets.map(({ view }) => view));

  const byView = new Map(sheets.map((sheet) => [sheet.view as Element, sheet]));
  // The observer also reports each sheet once soon after `observe`, which starts the first
  // drawings without any scrolling.
  const watch = new IntersectionObserver(
    (changes) => {
      for (const { target, isIntersecting } of changes) byView.get(target)?.setNear(isIntersecting);
    },
    { rootMargin: '100%' },
  );
  for (const { view } of sheets) watch.observe(view);

  const scroller = document.documentElement;
  /** The place in the strip, from 0 to 1, that is in the middle of the window. */
  let middle = 0;
  // A share of the height survives a change of width, a pixel position wouldn't. With middle 0.5,
  // a strip of 4000 and a window of 800, top is 2000 - 400 = 1600.
  const keepMiddle = () => {
    const top = middle * strip.offsetHeight - innerHeight / 2;
    if (Math.abs(top - scroller.scrollTop) > 1) scroller.scrollTop = top;
  };
  const readMiddle = () => {
    middle = (scroller.scrollTop + innerHeight / 2) / strip.offsetHeight;
  };

  // Page 1 is taken as known, so it is reported only on the way back from another page.
  let current = 1;
  const tellPage = () => {
    const isAboveMiddle = ({ view }: PageSheet) => view.getBoundingClientRect().top <= innerHeight / 2;
    // With tops at -900, 100 and 1100 in a window of 800, the last one not below 400 has index 1,
    // so this is page 2. Above the first sheet the index is -1, which gives 1.
    const page = Math.max(1, sheets.findLastIndex(isAboveMiddle) + 1);
    if (page === current) return;
    current = page;
    report({ type: 'page', page, pageCount });
  };
  document.addEventListener(
    'scroll',
    () => {
      readMiddle();
      tellPage();
    },
    { passive: true },
  );

  let redrawing: number | undefined;
  // Each call restarts the wait, so a pinch leads to one round of drawing after it rests. Sheets
  // that are far away or have kept their width return at once.
  const redraw = () => {
    clearTimeout(redrawing);
    redrawing = window.setTimeout(() => {
      for (const sheet of sheets) void sheet.draw();
    }, 200);
  };
  enlargeWithFingers(strip, () => report({ type: 'tap' }), redraw);
  // A resize may come before the first scroll and needs a middle by then.
  readMiddle();
  window.addEventListener('resize', () => {
    // When the phone is turned, the width changes. The same place stays in the middle.
    keepMiddle();
    redraw();
  });
  report({ type: 'loaded', pageCount });
}

// Keys pressed inside a frame don't reach the window around it.
document.addEventListener('keydown', ({ key }) => key === 'Escape' && report({ type: 'escape' }));
show(pdfDelivery).catch((error) => {
  console.warn('[PDF] The document could not be read', error);
  // Without a password handler the library rejects a locked document with this exception. Other
  // errors count as not locked.
  report({ type: 'failed', isLocked: error?.name === 'PasswordException' });
});

export default '';

import { useEffect, useMemo, useRef } from 'react';
import { openBlob } from './pageFiles';
import type { PdfDelivery, PdfReport } from './pdf/pdfMessages';
import { randomBytes } from './random';

export interface PdfViewProps {
  /** The path of the file on the device. */
  path: string;
  /** What a screen reader calls the document. */
  title: string;
  onLoad: (pageCount: number) => void;
  /** From 1. */
  onPage: (page: number, pageCount: number) => void;
  /** A single tap on a page. */
  onTap: () => void;
  /** The Escape key was pressed in the document. */
  onEscape: () => void;
  /** `isLocked`: the document needs a password. */
  onError: (isLocked: boolean) => void;
}

/** Loaded with the first document: the scripts are larger than the whole application. */
async function prepareDelivery(path: string): Promise<PdfDelivery> {
  const [{ default: script }, { default: worker }, file] = await Promise.all([
    import('./pdf/pdfPage.page'),
    import('./pdf/pdfWorker.page'),
    openBlob(path),
  ]);
  return { script, worker, bytes: await file.arrayBuffer() };
}

async function deliverFile(name: string, port: MessagePort | undefined): Promise<void> {
  try {
    const { readLibraryFile } = await import('./pdf/libraryFiles');
    const file = await readLibraryFile(name);
    port?.postMessage(file, [file]);
  } catch (error) {
    console.warn('[PDF] A file of the library could not be read', error);
    port?.postMessage(null);
  }
}

/**
 * The page in which the document is drawn. A malicious document can do no harm there: the frame has no origin and no
 * network, and runs only our script.
 */
function buildFrame(): string {
  const nonce = Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, '0')).join('');
  const policy = [
    "default-src 'none'",
    // The decoders of pictures are WebAssembly.
    `script-src 'nonce-${nonce}' blob: 'wasm-unsafe-eval'`,
    'worker-src blob:',
    "style-src 'unsafe-inline'",
    'img-src blob: data:',
    'font-src blob: data:',
  ];
  return `<!DOCTYPE html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta http-equiv="Content-Security-Policy" content="${policy.join('; ')}">
<meta name="viewport" content="width=device-width">
<style>
html { height: 100%; background: #000; touch-action: pan-x pan-y; scrollbar-width: none; }
body { min-height: 100%; margin: 0; display: flex; flex-direction: column; justify-content: center; }
#strip { --zoom: 1; width: calc(100vw * var(--zoom)); display: grid; gap: calc(12px * var(--zoom)); padding: calc(72px * var(--zoom)) 0 calc(88px * var(--zoom)); }
.page { position: relative; overflow: hidden; background: #fff; }
canvas { position: absolute; width: 100%; height: 100%; }
p { position: absolute; margin: 0; opacity: 0; white-space: pre-wrap; pointer-events: none; }
aside { position: sticky; left: 0; width: 100vw; box-sizing: border-box; padding: 4px 32px; color: #fffc; font: 15px/20px system-ui, sans-serif; text-align: center; }
</style>
<script nonce="${nonce}">
addEventListener('message', function (event) {
  window.pdfDelivery = event.data;
  var script = document.createElement('script');
  script.nonce = '${nonce}';
  script.textContent = event.data.script;
  document.head.append(script);
}, { once: true });
addEventListener('DOMContentLoaded', function () { parent.postMessage({ type: 'ready' }, '*'); });
</script>
</head>
<body><main id="strip"></main></body>
</html>`;
}

/** Shows a document as one strip of pages, which can be enlarged up to four times. */
export function PdfView({ path, title, ...listeners }: PdfViewProps) {
  const frame = useRef<HTMLIFrameElement>(null);
  const html = useMemo(buildFrame, []);
  const newest = useRef(listeners);
  useEffect(() => {
    newest.current = listeners;
  });

  useEffect(() => {
    let isShown = true;
    const deliver = () =>
      prepareDelivery(path).then(
        (delivery) => isShown && frame.current?.contentWindow?.postMessage(delivery, '*', [delivery.bytes]),
        (error) => {
          console.warn('[PDF] The document could not be opened', error);
          if (isShown) newest.current.onError(false);
        },
      );
    const hear = ({ source, data, ports }: MessageEvent<PdfReport>) => {
      if (source !== frame.current?.contentWindow) return;
      const { onLoad, onPage, onTap, onEscape, onError } = newest.current;
      if (data.type === 'ready') void deliver();
      if (data.type === 'loaded') {
        onLoad(data.pageCount);
        // Gives the document the focus for its keys, unless the user has moved it to a button.
        if (document.activeElement?.contains(frame.current)) frame.current?.focus();
      }
      if (data.type === 'page') onPage(data.page, data.pageCount);
      if (data.type === 'tap') onTap();
      if (data.type === 'escape') onEscape();
      if (data.type === 'failed') onError(data.isLocked);
      if (data.type === 'file') void deliverFile(data.name, ports[0]);
    };
    window.addEventListener('message', hear);
    return () => {
      isShown = false;
      window.removeEventListener('message', hear);
    };
  }, [path]);

  return (
    <iframe
      ref={frame}
      srcDoc={html}
      title={title}
      sandbox="allow-scripts"
      // Two fingers enlarge the document, not the whole application.
      style={{ border: 0, display: 'block', width: '100%', height: '100%', touchAction: 'pan-x pan-y' }}
    />
  );
}

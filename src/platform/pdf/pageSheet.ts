import type { PDFDocumentProxy, RenderTask } from 'pdfjs-dist';

/** With more pixels browsers refuse to draw, and phones run out of memory. */
const MOST_PIXELS = 12_000_000;

/** One page of the document, drawn only while it is on screen or close to it. */
export class PageSheet {
  readonly view = document.createElement('div');
  readonly #pages: PDFDocumentProxy;
  readonly #number: number;
  #drawing: RenderTask | undefined;
  #isNear = false;
  #drawnWidth = 0;

  constructor(pages: PDFDocumentProxy, number: number, ratio: number) {
    this.#pages = pages;
    this.#number = number;
    this.view.className = 'page';
    // Until a page is loaded, it gets the height of the first one.
    this.view.style.aspectRatio = String(ratio);
  }

  setNear(isNear: boolean): void {
    this.#isNear = isNear;
    if (isNear) {
      void this.draw();
      return;
    }
    this.#drawing?.cancel();
    this.#drawnWidth = 0;
    this.view.replaceChildren();
  }

  /** Draws again when the page was enlarged. The old drawing stays until the new one is done. */
  async draw(): Promise<void> {
    const width = this.view.clientWidth;
    if (!this.#isNear || width === this.#drawnWidth) return;
    this.#drawnWidth = width;
    this.#drawing?.cancel();
    const page = await this.#pages.getPage(this.#number);
    const size = page.getViewport({ scale: 1 });
    this.view.style.aspectRatio = String(size.width / size.height);
    const height = (width * size.height) / size.width;
    const density = Math.min(devicePixelRatio, Math.sqrt(MOST_PIXELS / (width * height)));
    const viewport = page.getViewport({ scale: (width / size.width) * density });
    const canvas = document.createElement('canvas');
    canvas.width = viewport.width;
    canvas.height = viewport.height;
    const drawing = page.render({ canvas, viewport });
    this.#drawing = drawing;
    try {
      await drawing.promise;
    } catch (error) {
      // The page was resized or has left the screen meanwhile.
      if ((error as Error).name === 'RenderingCancelledException') return;
      throw error;
    }
    if (!this.#isNear || this.#drawing !== drawing) return;

    const { items } = await page.getTextContent();
    const text = document.createElement('p');
    text.textContent = items
      .map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : ''))
      .join('');
    if (this.#isNear && this.#drawing === drawing) this.view.replaceChildren(canvas, text);
  }
}

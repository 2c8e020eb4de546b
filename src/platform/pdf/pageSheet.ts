import type { PDFDocumentProxy, PDFPageProxy, RenderTask } from 'pdfjs-dist';

/** With more pixels browsers refuse to draw, and phones run out of memory. */
const MOST_PIXELS = 12_000_000;

/** Whether the place of a text or picture is empty, because the library couldn't read its font or its data. */
async function hasGaps(page: PDFPageProxy): Promise<boolean> {
  // A picture is then null, and a font is the text of the error.
  const isLost = ([, content]: unknown[]) => content === null || typeof content === 'string';
  if ([...page.objs].some(isLost)) return true;
  // These belong to all pages.
  const lost = new Set([...page.commonObjs].filter(isLost).map(([id]) => id));
  if (lost.size === 0) return false;
  const { argsArray } = await page.getOperatorList();
  return argsArray.some((values) => lost.has(values?.[0]));
}

/** One page of the document, drawn only while it is on screen or close to it. */
export class PageSheet {
  readonly view = document.createElement('div');
  readonly #pages: PDFDocumentProxy;
  readonly #number: number;
  #page: PDFPageProxy | undefined;
  #drawing: RenderTask | undefined;
  #isNear = false;
  #drawnWidth = 0;
  #notice: HTMLElement | undefined;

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
    this.#replaceDrawing();
    // Otherwise the pictures of all pages would stay in memory: gigabytes for a long scan.
    this.#page?.cleanup();
  }

  #replaceDrawing(...drawing: HTMLCanvasElement[]): void {
    // A browser frees a canvas late, but its content at once.
    for (const canvas of Array.from(this.view.querySelectorAll('canvas'))) canvas.width = 0;
    this.view.replaceChildren(...drawing);
  }

  /** Draws again when the page was enlarged. The old drawing stays until the new one is done. */
  async draw(): Promise<void> {
    const width = this.view.clientWidth;
    if (!this.#isNear || width === this.#drawnWidth) return;
    this.#drawnWidth = width;
    this.#drawing?.cancel();
    try {
      const page = await this.#pages.getPage(this.#number);
      this.#page = page;
      await this.#drawPage(page, width);
      if (await hasGaps(page)) this.#tellGaps();
    } catch (error) {
      // The page was resized or has left the screen meanwhile.
      if ((error as Error).name === 'RenderingCancelledException') return;
      console.warn('[PDF] A page could not be drawn', error);
      this.#tellGaps();
    }
  }

  async #drawPage(page: PDFPageProxy, width: number): Promise<void> {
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
    await drawing.promise;
    if (!this.#isNear || this.#drawing !== drawing) return;
    this.#replaceDrawing(canvas);

    const { items } = await page.getTextContent();
    const text = document.createElement('p');
    text.textContent = items
      .map((item) => ('str' in item ? item.str + (item.hasEOL ? '\n' : '') : ''))
      .join('');
    if (this.#isNear && this.#drawing === drawing) this.view.append(text);
  }

  #tellGaps(): void {
    if (this.#notice) return;
    this.#notice = document.createElement('aside');
    this.#notice.textContent = "Parts of this page can't be displayed. Try saving the document instead.";
    this.view.after(this.#notice);
  }
}

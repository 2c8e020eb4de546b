import type { Locator } from 'playwright-core';

/** Pastes what another application has put on the clipboard, by its types. */
export const paste = (field: Locator, content: Record<string, string>) =>
  field.evaluate((element, texts) => {
    const clipboardData = new DataTransfer();
    for (const [type, text] of Object.entries(texts)) clipboardData.setData(type, text);
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }, content);

/** Pastes a photo with three bytes for each of its points. */
export const pastePhoto = (field: Locator, size: { width: number; height: number }) =>
  field.evaluate(async (element, size) => {
    const canvas = Object.assign(document.createElement('canvas'), size);
    const brush = canvas.getContext('2d')!;
    const noise = brush.createImageData(canvas.width, canvas.height);
    // Noise can't be compressed.
    for (let place = 0; place < noise.data.length; place += 1) {
      noise.data[place] = place % 4 === 3 ? 255 : Math.random() * 256;
    }
    brush.putImageData(noise, 0, 0);
    const photo = await new Promise<Blob | null>((done) => canvas.toBlob(done));
    const clipboardData = new DataTransfer();
    clipboardData.items.add(new File([photo!], 'lake.png', { type: 'image/png' }));
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }, size);

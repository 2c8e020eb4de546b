import type { Locator } from 'playwright-core';

/** Pastes what another application has put on the clipboard, by its types. */
export const paste = (field: Locator, content: Record<string, string>) =>
  field.evaluate((element, texts) => {
    const clipboardData = new DataTransfer();
    for (const [type, text] of Object.entries(texts)) clipboardData.setData(type, text);
    element.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
  }, content);

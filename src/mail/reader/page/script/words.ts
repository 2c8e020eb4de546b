const LONG_WORDS = /\S{12,}/g;
const ENDLESS_WORD = 10_000;
/** The average width of a character, as a part of its height. */
const CHARACTER_WIDTH = 0.55;
/** The widest word that isn't broken, as a part of the view's width. */
const WIDEST_WORD = 0.6;

/** Keeps very long words from blocking the layout or widening the page. */
export function tameWords(): void {
  // The browser computes kerning again for each line of a broken word. For endless words that takes minutes.
  if (hasEndlessWord(document.body.textContent)) document.documentElement.style.fontKerning = 'none';
  breakLongWords();
}

/** Checks only every 10,000th character for a blank near it. */
function hasEndlessWord(text: string): boolean {
  let start = 0;
  while (start + ENDLESS_WORD < text.length) {
    let place = start + ENDLESS_WORD;
    while (place > start && /\S/.test(text[place]!)) place--;
    if (place === start) return true;
    start = place;
  }
  return false;
}

/**
 * Breaks long words, such as addresses and keys. They would widen their column beyond the view, and the whole message
 * would be scaled down.
 */
function breakLongWords(): void {
  if (!document.querySelector('td, th')) return;
  const widest = WIDEST_WORD * (document.documentElement.clientWidth || screen.width);
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { nodeValue, parentElement } = texts.currentNode;
    const words = parentElement && nodeValue?.match(LONG_WORDS);
    if (!words) continue;
    const length = words.reduce((longest, word) => Math.max(longest, word.length), 0);
    const characterWidth = CHARACTER_WIDTH * Number.parseFloat(getComputedStyle(parentElement).fontSize);
    if (length * characterWidth > widest) parentElement.style.overflowWrap = 'anywhere';
  }
}

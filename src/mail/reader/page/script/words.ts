const LONG_WORDS = /\S{12,}/g;
const ENDLESS_WORD = 10_000;
/** Of a letter's height. */
const LETTER_WIDTH = 0.55;
/** Of the view. */
const WIDEST_WORD = 0.6;

/** What the words of a letter would do to its page, were they laid out as they are. */
export function tameWords(): void {
  // Letters that are fitted to each other are fitted anew for each line of their word: that can take minutes.
  if (hasEndlessWord(document.body.textContent)) document.documentElement.style.fontKerning = 'none';
  breakLongWords();
}

/** Looks only where a word of that length would have to be. */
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

/** An address, a key or a word in huge letters would hold its column open beyond the view, and the letter be shrunk to it. */
function breakLongWords(): void {
  if (!document.querySelector('td, th')) return;
  const widest = WIDEST_WORD * (document.documentElement.clientWidth || screen.width);
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { nodeValue, parentElement } = texts.currentNode;
    const words = parentElement && nodeValue?.match(LONG_WORDS);
    if (!words) continue;
    const length = words.reduce((longest, word) => Math.max(longest, word.length), 0);
    const letterWidth = LETTER_WIDTH * Number.parseFloat(getComputedStyle(parentElement).fontSize);
    if (length * letterWidth > widest) parentElement.style.overflowWrap = 'anywhere';
  }
}

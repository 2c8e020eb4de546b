import type { GrammarError } from '@/mail/ai/aiApi';
import type { GrammarMessage } from '../protocol';
import { findTextPlace, getTextOffset, placeCaret } from './caret';

const WORD = /[A-Za-z0-9\u00c0-\u024f\u0370-\u03ff\u0400-\u04ff]/;
const HIGHLIGHT = 'grammar-error';

interface Mark {
  id: string;
  incorrect: string;
  correct: string | null;
  /** Lies within one text node. The browser moves it along when the user types beside it. */
  range: Range;
}

const isWordCharacter = (character: string | undefined) => character !== undefined && WORD.test(character);

/** Where the searched text stands as whole words. */
function findPlaces(text: string, searched: string): number[] {
  const [lower, word] = [text.toLowerCase(), searched.toLowerCase()];
  // Some characters become two when their case changes. The places in both texts then differ.
  if (!word || lower.length !== text.length) return [];
  const places: number[] = [];
  for (let at = lower.indexOf(word); at !== -1; ) {
    const end = at + word.length;
    const isWhole = !isWordCharacter(text[at - 1]) && !isWordCharacter(text[end]);
    if (isWhole) places.push(at);
    at = lower.indexOf(word, isWhole ? end : at + 1);
  }
  return places;
}

/** A suggestion for a lower-case word is capitalised where the word starts a sentence. */
function fitCase(found: string, incorrect: string, correct: string | null): string | null {
  const isRaised = found[0] !== incorrect[0] && found[0] === found[0]?.toUpperCase();
  return correct && isRaised ? correct.charAt(0).toUpperCase() + correct.slice(1) : correct;
}

/**
 * Whether the mistake still stands in its range. Shrinks the range if the user typed something right before the word.
 */
function staysAtWord({ range, incorrect }: Mark): boolean {
  const { startContainer: text, startOffset, endContainer, endOffset } = range;
  if (!(text instanceof Text) || text !== endContainer) return false;
  const isInside = (start: number) => start >= startOffset && start + incorrect.length <= endOffset;
  const start = findPlaces(text.data, incorrect).filter(isInside).at(-1);
  if (start === undefined || !text.data.startsWith(incorrect, start)) return false;
  range.setStart(text, start);
  range.setEnd(text, start + incorrect.length);
  return true;
}

function getTexts(editor: HTMLElement): Text[] {
  const walker = document.createTreeWalker(editor, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  for (let node = walker.nextNode(); node; node = walker.nextNode()) {
    if (!node.parentElement?.closest('.gmail_quote') && /\S/.test((node as Text).data))
      texts.push(node as Text);
  }
  return texts;
}

/**
 * Underlines mistakes. The browser draws the lines over the text, so they are never part of the letter's HTML and can't
 * disturb the caret.
 */
export function markGrammar(editor: HTMLElement, post: (message: GrammarMessage) => void) {
  let marks: Mark[] = [];
  let picked: string | undefined;

  function draw() {
    // An old browser can't draw the lines. The suggestions still name the words.
    const highlights = CSS.highlights as unknown as Map<string, Highlight> | undefined;
    highlights?.set(HIGHLIGHT, new Highlight(...marks.map(({ range }) => range)));
  }
  /** Drops the marks of words that the user has changed. */
  function revise() {
    const kept = marks.filter(staysAtWord);
    if (kept.length === marks.length) return;
    marks = kept;
    draw();
  }
  function find(id: string | undefined) {
    revise();
    return marks.find((mark) => mark.id === id);
  }
  function remove(id: string) {
    marks = marks.filter((mark) => mark.id !== id);
    if (picked === id) picked = undefined;
    draw();
  }
  function tell({ id, incorrect, correct, range }: Mark) {
    const { left, width, bottom } = range.getBoundingClientRect();
    post({ type: 'grammar-click', id, incorrect, correct, x: left + width / 2, y: bottom });
  }

  editor.addEventListener('click', ({ clientX: x, clientY: y }) => {
    const isHit = ({ range }: Mark) =>
      Array.from(range.getClientRects()).some(
        (box) => x >= box.left && x <= box.right && y >= box.top && y <= box.bottom,
      );
    const mark = marks.find(isHit);
    if (mark) vmClickGrammarError(mark.id);
  });
  /** Reports the new place of the open mistake, so that its suggestion moves along. */
  function follow() {
    const mark = find(picked);
    if (mark) tell(mark);
  }
  window.addEventListener('scroll', follow);
  editor.addEventListener('input', follow);

  function vmHighlightGrammarErrors(errors: readonly Partial<GrammarError>[]) {
    marks = [];
    picked = undefined;
    const taken = new Map<Text, [number, number][]>();
    for (const { incorrect, correct = null } of errors) {
      if (!incorrect) continue;
      for (const text of getTexts(editor)) {
        const others = taken.get(text) ?? [];
        for (const start of findPlaces(text.data, incorrect)) {
          const end = start + incorrect.length;
          if (others.some(([from, to]) => start < to && end > from)) continue;
          others.push([start, end]);
          const range = document.createRange();
          range.setStart(text, start);
          range.setEnd(text, end);
          const found = range.toString();
          marks.push({
            id: `ge${marks.length + 1}`,
            incorrect: found,
            range,
            correct: fitCase(found, incorrect, correct),
          });
        }
        taken.set(text, others);
      }
    }
    draw();
    const occurrences = marks.map(({ id, incorrect, correct }) => ({ id, incorrect, correct }));
    post({ type: 'grammar-highlighted', occurrences });
  }
  function vmClickGrammarError(id: string) {
    const mark = find(id);
    if (!mark) return;
    picked = id;
    const { top, bottom } = mark.range.getBoundingClientRect();
    if (top < 0 || bottom > window.innerHeight) window.scrollBy(0, top - window.innerHeight / 3);
    tell(mark);
  }
  function vmApplyGrammarCorrection(id: string) {
    const mark = find(id);
    remove(id);
    if (!mark?.correct) return;
    const selection = document.getSelection()!;
    const { focusNode, focusOffset } = selection;
    const caret = editor.contains(focusNode) ? getTextOffset(editor, focusNode!, focusOffset) : 0;
    const start = getTextOffset(editor, mark.range.startContainer, mark.range.startOffset);
    selection.removeAllRanges();
    selection.addRange(mark.range);
    // `execCommand` lets the user undo the correction.
    document.execCommand('insertText', false, mark.correct);
    const growth = caret > start ? mark.correct.length - mark.incorrect.length : 0;
    placeCaret(...findTextPlace(editor, Math.max(caret + growth, 0)));
  }
  return {
    vmHighlightGrammarErrors,
    vmClickGrammarError,
    vmApplyGrammarCorrection,
    vmDismissGrammarError: remove,
  };
}

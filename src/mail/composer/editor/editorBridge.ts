import { normalizeComposerSignatureSpacing } from '@/mail/outbox/html/composerHtml';
import { mergeEdits } from './mergeEdits';
import type { PageMessage, PageOrder } from './protocol';

/**
 * The text exists twice: in the web page, where the user types, and in the composer, which adds a signature, fills in a
 * draft or restores a letter. This state machine keeps both the same. What the user typed is never lost: a change by
 * the composer waits until the user pauses, and is merged with what they typed. The page refuses it if the user has
 * typed something that the application has not received yet.
 */

const TYPING_PAUSE_MS = 1200;
/** How often a page that crashes repeatedly is reloaded. Android may end a page at any time to free memory. */
const MOST_RELOADS = 2;
const CALM_MS = 60_000;

export interface EditorState {
  isReady: boolean;
  isFocused: boolean;
  /** The text that page and composer should both have. All texts here are normalised, so that they can be compared. */
  html: string;
  /** The text that the page has. */
  pageHtml: string;
  /** The last text that the composer passed in. Texts that were reported to it since are in `reported`. */
  composerHtml: string;
  reported: readonly string[];
  /** The number of the last change that the page reported. */
  change: number;
  lastInputAt: number;
  /** The text that was sent to the page, until the page answers whether it accepted it. */
  writing: string | undefined;
  reloads: number;
  lostAt: number;
}

export type EditorEvent =
  | { type: 'page'; message: PageMessage; now: number }
  | { type: 'composerChanged'; html: string; now: number }
  | { type: 'pauseDue'; now: number }
  | { type: 'lost'; now: number };

/** What the caller has to do. Only one pause runs at a time: a new one replaces it. */
export type EditorCommand =
  | { type: 'send'; order: PageOrder }
  | { type: 'report'; html: string }
  | { type: 'startPause'; delayMs: number }
  /** Send the page its theme, spacing, pictures and quote. */
  | { type: 'dress' }
  | { type: 'reload' }
  | { type: 'fail' }
  /** The page has reported everything that was typed, or is gone. `finishTyping` can return. */
  | { type: 'settled' }
  | { type: 'focused' }
  | { type: 'blurred' };

type Step = [EditorState, ...EditorCommand[]];

const getCanonicalMainHtml = (html: string) => normalizeComposerSignatureSpacing(html).trim();

export function startEditor(html: string): EditorState {
  const content = getCanonicalMainHtml(html);
  return {
    isReady: false,
    isFocused: false,
    html: content,
    pageHtml: '',
    composerHtml: content,
    reported: [],
    change: 0,
    lastInputAt: Number.NEGATIVE_INFINITY,
    writing: undefined,
    reloads: 0,
    lostAt: Number.NEGATIVE_INFINITY,
  };
}

/** Returns the state after an event and the commands to run, in order. */
export function stepEditor(state: EditorState, event: EditorEvent): Step {
  switch (event.type) {
    case 'page':
      return hearPage(state, event.message, event.now);

    case 'composerChanged': {
      const isEcho = state.reported.includes(event.html);
      const composerHtml = isEcho ? event.html : getCanonicalMainHtml(event.html);
      const place = state.reported.indexOf(composerHtml);
      const heard = { ...state, composerHtml, reported: state.reported.slice(place + 1) };
      if (place !== -1 || composerHtml === state.composerHtml) return [heard];
      // The composer may have made its change before it received the last typing.
      const html = mergeEdits(state.composerHtml, state.html, composerHtml);
      return report({ ...heard, reported: [], html }, event.now);
    }

    case 'pauseDue':
      return writeWhenPaused(state, event.now);

    case 'lost': {
      const { html, composerHtml, reported } = state;
      const reloads = event.now - state.lostAt > CALM_MS ? 0 : state.reloads;
      // The page can't report its last typing any more, so `finishTyping` must not wait for it.
      const settled = { type: 'settled' } as const;
      if (reloads === MOST_RELOADS) return [{ ...state, isReady: false }, settled, { type: 'fail' }];
      const anew = { ...startEditor(html), composerHtml, reported, reloads: reloads + 1, lostAt: event.now };
      return [anew, settled, { type: 'reload' }];
    }
  }
}

function hearPage(state: EditorState, message: PageMessage, now: number): Step {
  switch (message.type) {
    case 'ready': {
      const [ready, ...commands] = writeWhenPaused({ ...state, isReady: true }, now);
      return [ready, { type: 'dress' }, ...commands];
    }

    case 'content': {
      const typed = { ...state, change: message.change, lastInputAt: now };
      return agree(typed, message.html, state.pageHtml, now);
    }

    case 'written': {
      const { writing, pageHtml } = state;
      const answered = { ...state, writing: undefined };
      return agree(answered, message.html, message.isTaken ? writing! : pageHtml, now);
    }

    case 'told':
      return [state, { type: 'settled' }];

    case 'focus': {
      const [next, ...commands] = writeWhenPaused({ ...state, isFocused: message.focused }, now);
      return [next, { type: message.focused ? 'focused' : 'blurred' }, ...commands];
    }
  }
}

/** Takes over the page's text, and merges it if the application has changed its own since `knownHtml`. */
function agree(state: EditorState, pageText: string, knownHtml: string, now: number): Step {
  const pageHtml = getCanonicalMainHtml(pageText);
  const html = state.html === knownHtml ? pageHtml : mergeEdits(knownHtml, pageHtml, state.html);
  return report({ ...state, pageHtml, html }, now);
}

function report(state: EditorState, now: number): Step {
  const { html, composerHtml, reported } = state;
  if (html === (reported.at(-1) ?? composerHtml)) return writeWhenPaused(state, now);
  const [next, ...commands] = writeWhenPaused({ ...state, reported: [...reported, html] }, now);
  return [next, { type: 'report', html }, ...commands];
}

function writeWhenPaused(state: EditorState, now: number): Step {
  const { isReady, isFocused, writing, html, pageHtml, change } = state;
  if (!isReady || writing !== undefined || html === pageHtml) return [state];
  const delayMs = isFocused ? state.lastInputAt + TYPING_PAUSE_MS - now : 0;
  if (delayMs > 0) return [state, { type: 'startPause', delayMs }];
  return [
    { ...state, writing: html },
    { type: 'send', order: { type: 'write', html, change } },
  ];
}

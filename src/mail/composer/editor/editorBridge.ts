import { normalizeComposerSignatureSpacing } from '@/mail/outbox/html/composerHtml';
import { mergeEdits } from './mergeEdits';
import type { PageMessage, PageOrder } from './protocol';

/**
 * The text lives twice: in the page, where the user types, and in the composer, which adds a signature, fills in a
 * draft or restores a message. This machine keeps both the same. What was typed is never lost: a change of the
 * composer's waits until the user pauses, is joined with what they typed, and is refused by the page when it crosses
 * a letter that the application has not heard of yet.
 */

const TYPING_PAUSE_MS = 1200;
/** Of a page that dies again and again. A phone that needs its memory may end one at any time. */
const MOST_RELOADS = 2;
const CALM_MS = 60_000;

export interface EditorState {
  isReady: boolean;
  isFocused: boolean;
  /** What both should have. This and all other texts are normalised: only those can be compared. */
  html: string;
  /** What the page has. */
  pageHtml: string;
  /** What the composer has, and what it was told and has not taken over yet. */
  composerHtml: string;
  reported: readonly string[];
  /** The page's last change that was heard of. */
  change: number;
  lastInputAt: number;
  /** The page has not answered yet whether it took this text. */
  writing: string | undefined;
  reloads: number;
  lostAt: number;
}

export type EditorEvent =
  | { type: 'page'; message: PageMessage; now: number }
  | { type: 'composerChanged'; html: string; now: number }
  | { type: 'pauseDue'; now: number }
  | { type: 'lost'; now: number };

/** What the machine wants done. The pause has at most one pending run: a new one replaces it. */
export type EditorCommand =
  | { type: 'send'; order: PageOrder }
  | { type: 'report'; html: string }
  | { type: 'startPause'; delayMs: number }
  /** The page must be told its looks and its quote. */
  | { type: 'dress' }
  | { type: 'reload' }
  | { type: 'fail' }
  /** The composer has every letter that was typed before it asked, as far as there is a page to tell. */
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

/** The state after an event, and what is to be done, in this order. */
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
      // It may have made its change before it took over the last letters.
      const html = mergeEdits(state.composerHtml, state.html, composerHtml);
      return report({ ...heard, reported: [], html }, event.now);
    }

    case 'pauseDue':
      return writeWhenPaused(state, event.now);

    case 'lost': {
      const { html, composerHtml, reported } = state;
      const reloads = event.now - state.lostAt > CALM_MS ? 0 : state.reloads;
      // Whoever waits for its last letters waits in vain.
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

/** The page may have another text than the one that it was last known to have. */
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

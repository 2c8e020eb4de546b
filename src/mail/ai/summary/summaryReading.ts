import { AI_API_URL } from '@/api/endpoints';
import { openStream, type StreamEnd } from '@/api/streams/stream';
import type { StoreAccess } from '@/store/state';
import { buildSummarizerRequest, type SummaryStreamEvent } from '../aiApi';

const LONGEST_SUMMARY = 50_000;
const MOST_EVENTS = 500;
/** The summary ends after this many events in a row without text. */
const MOST_EMPTY_EVENTS = 10;
const FIRST_TEXT_MS = 15_000;
const NEXT_TEXT_MS = 5000;

export const SUMMARY_FAILURES = {
  timeout: 'Summarizing took too long. Please try again',
  connection: 'Connection lost while summarizing',
  refusal: 'Could not summarize this email. Please try again',
  length: 'Summary is too long',
} as const;

interface SummaryListeners {
  /** Gets the whole text so far, not only the new piece. */
  onText: (html: string) => void;
  /**
   * Called once. Text that arrived before the stream broke off still counts as a summary; `failure` is the error to
   * show.
   */
  onEnd: (html: string, failure?: string) => void;
}

const FAILED_TYPES: ReadonlySet<string> = new Set(['error', 'response.failed', 'response.incomplete']);

function parseEvent(data: string): { type: string; delta: string } {
  try {
    const { type, delta } = (JSON.parse(data) ?? {}) as Partial<SummaryStreamEvent>;
    return {
      type: typeof type === 'string' ? type : '',
      delta: typeof delta === 'string' ? delta : '',
    };
  } catch {
    return { type: '', delta: '' };
  }
}

/** Asks the service to summarise a text. Returns a function that ends the stream; after it no listener is called. */
export function readSummary(
  store: StoreAccess,
  text: string,
  { onText, onEnd }: SummaryListeners,
): () => void {
  let html = '';
  let events = 0;
  let emptyEvents = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;

  const stop = () => {
    clearTimeout(timer);
    close();
  };
  const finish = (reason: keyof typeof SUMMARY_FAILURES) => {
    stop();
    if (reason === 'length') onEnd(html, SUMMARY_FAILURES.length);
    else onEnd(html, html ? undefined : SUMMARY_FAILURES[reason]);
  };
  /** Ends the summary when no text arrives in time. Events without text, such as signs of life, don't count. */
  const wait = (patienceMs: number) => {
    clearTimeout(timer);
    timer = setTimeout(finish, patienceMs, 'timeout');
  };

  const hear = (data: string) => {
    events += 1;
    if (events > MOST_EVENTS || data === '[DONE]') return finish('refusal');
    const { type, delta } = parseEvent(data);
    if (FAILED_TYPES.has(type) || type === 'response.completed') return finish('refusal');
    if (delta) {
      if (html.length + delta.length > LONGEST_SUMMARY) return finish('length');
      emptyEvents = 0;
      html += delta;
      wait(NEXT_TEXT_MS);
      onText(html);
    } else if (type === '' || type === 'response.output_text.delta') {
      emptyEvents += 1;
      if (emptyEvents === MOST_EMPTY_EVENTS) finish('refusal');
    }
  };

  const ENDS: Record<StreamEnd, () => void> = {
    over: () => finish('refusal'),
    silent: () => finish('timeout'),
    failed: () => finish('connection'),
    left: stop,
  };
  const close = openStream(store, {
    url: AI_API_URL.SUMMARIZER.POST_TEXT,
    body: buildSummarizerRequest(text),
    onData: hear,
    onEnd: (end) => ENDS[end](),
  });
  wait(FIRST_TEXT_MS);
  return stop;
}

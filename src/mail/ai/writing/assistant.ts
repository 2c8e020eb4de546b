import { AI_API_URL } from '@/api/endpoints';
import { openStream, type StreamEnd } from '@/api/streams/stream';
import type { StoreAccess } from '@/store/state';
import { createWritingAssistantRequest } from './assistantRequest';

const ASSISTANT_DEBOUNCE_MS = 300;
const ASSISTANT_IDLE_CLOSE_MS = 3000;
/** The same limit as for other requests to the service. */
const FIRST_EVENT_MS = 90_000;
const UNAVAILABLE = 'Service temporarily unavailable, please try again later';

export interface AssistantState {
  isAssistantActive: boolean;
  generatedMessage: string;
  /** The service has been asked and has not answered yet. */
  isLoading: boolean;
  isStreaming: boolean;
  error: string | null;
}

export const ASSISTANT_AT_REST: AssistantState = {
  isAssistantActive: false,
  generatedMessage: '',
  isLoading: false,
  isStreaming: false,
  error: null,
};

interface AssistantOptions {
  store: StoreAccess;
  /** The HTML of the answered message; null where the service may not read it. */
  getOriginalHtml: () => string | null;
  onChange: (state: AssistantState) => void;
  onStart: () => void;
}

/**
 * Stops the text that is being written now. The whole application has only one at a time: a new request stops the last.
 */
let stopCurrent: (() => void) | undefined;

function readDelta(data: string): string {
  try {
    const delta = (JSON.parse(data) as { delta?: unknown } | null)?.delta;
    return typeof delta === 'string' ? delta : '';
  } catch {
    return '';
  }
}

/**
 * Asks the service to write texts for a letter. A new request replaces the one before, even if that is still being
 * answered.
 */
export function createAssistant({ store, getOriginalHtml, onChange, onStart }: AssistantOptions) {
  let state = ASSISTANT_AT_REST;
  let pending: ReturnType<typeof setTimeout> | undefined;
  let stop = () => {};

  const change = (next: Partial<AssistantState>) => {
    state = { ...state, ...next };
    onChange(state);
  };

  function start(prompt: string): void {
    onStart();
    stopCurrent?.();
    const { generatedMessage: before } = state;
    let text = '';
    let close = () => {};
    stop = () => {
      close();
      if (stopCurrent === stop) stopCurrent = undefined;
      stop = () => {};
      if (!state.isLoading && !state.isStreaming) return;
      // When no new text has arrived, the text from before is shown again.
      change({ isLoading: false, isStreaming: false, generatedMessage: text || before });
    };
    stopCurrent = stop;
    change({ generatedMessage: '', isLoading: true, isStreaming: false, error: null });

    const hear = (data: string) => {
      if (data === '[DONE]') return stop();
      text += readDelta(data);
      if (state.isLoading || text !== state.generatedMessage) {
        change({ isLoading: false, isStreaming: true, generatedMessage: text });
      }
    };
    const end = (reason: StreamEnd) => {
      const hasFailed = reason === 'failed' || (reason === 'silent' && state.isLoading);
      stop();
      // A text that broke off is kept, without an error.
      if (hasFailed && !text) change({ error: UNAVAILABLE });
    };
    close = openStream(store, {
      url: AI_API_URL.WRITING_ASSISTANT.POST_DATA,
      body: createWritingAssistantRequest(prompt, getOriginalHtml()),
      patience: { first: FIRST_EVENT_MS, next: ASSISTANT_IDLE_CLOSE_MS },
      onData: hear,
      onEnd: end,
    });
  }

  const rest = () => {
    clearTimeout(pending);
    stop();
  };
  return {
    sendAssistantRequest(prompt: string): void {
      clearTimeout(pending);
      pending = setTimeout(start, ASSISTANT_DEBOUNCE_MS, prompt);
    },
    toggleAssistant(isAssistantActive: boolean): void {
      if (!isAssistantActive) rest();
      change(isAssistantActive ? { isAssistantActive } : ASSISTANT_AT_REST);
    },
    /** The user wants to write another prompt instead of using this text. */
    forgetText(): void {
      rest();
      change({ generatedMessage: '', error: null });
    },
    /** Ends the request, for example when the screen closes. */
    rest,
  };
}

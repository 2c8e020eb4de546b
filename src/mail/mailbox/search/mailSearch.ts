import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import { createRetries } from '@/mail/live/retries';
import type { MessageRow } from '@/mail/records';
import { createSignal, type Signal } from '@/platform/signal';
import { debounce } from './debounce';

const TYPING_PAUSE_MS = 400;
const LONGEST_TYPING_MS = 1500;

type SearchTrigger = 'typing' | 'submit' | 'suggestion' | 'history' | 'folder_switch';

interface SearchState {
  /** The text as the user typed it. */
  text: string;
  step: 'idle' | 'searching' | 'failed';
  /** The service has found more than the results on screen: it sends only the newest ones. */
  hasMore: boolean;
}

interface Found {
  /** In the service's order. */
  rows: MessageRow[];
  hasMore: boolean;
}

const NOTHING: Found = { rows: [], hasMore: false };

/** What the search needs of the application. */
interface SearchSurroundings {
  getMailboxId: () => string | undefined;
  /** Returns null when the service doesn't answer. */
  findMessages: (mailboxId: string, params: string) => Promise<Found | null>;
  showResults: (rows: MessageRow[]) => void;
  reportFailure: () => void;
}

interface MailSearch {
  state: Signal<SearchState>;
  handleChangeText: (text: string) => void;
  handleSubmit: () => void;
  setSearchTextWithSearch: (text: string, trigger?: SearchTrigger) => void;
  markResultOpened: () => void;
  reset: () => void;
  /** Call it when another folder is selected while the search is open. */
  changeFolder: () => void;
  /** Call it when the results on screen may lack a message that has come back. */
  readAgain: () => Promise<void>;
  /** Call it when the screen closes. A search that is still waiting is dropped. */
  stopWaiting: () => void;
}

/** Sorts the newest first. Rows without a valid date are sorted by their ids, which grow with time. */
export function sortSearchResults(rows: readonly MessageRow[]): MessageRow[] {
  const instants = new Map(rows.map((row) => [row, Date.parse(row.idate || row.date)]));
  return [...rows].sort((a, b) => instants.get(b)! - instants.get(a)! || b.id - a.id);
}

/**
 * Runs the search. Only the latest request counts: a new text, another folder or closing the search makes older answers
 * void.
 */
export function createMailSearch(surroundings: SearchSurroundings): MailSearch {
  const state = createSignal<SearchState>({ text: '', step: 'idle', hasMore: false });
  let newestRun = 0;
  /** The folder and text whose results are on screen. */
  let answered = '';
  let performedCount = 0;
  let hasOpenedResult = false;
  /** Repeats the last failed search. */
  let repeat = () => {};
  const retries = createRetries(() => repeat());

  const change = (changed: Partial<SearchState>) => state.set({ ...state.get(), ...changed });
  const show = (search: string, { rows, hasMore }: Found) => {
    answered = search;
    surroundings.showResults(sortSearchResults(rows));
    change({ hasMore });
  };
  const stopWaiting = () => {
    typing.cancel();
    retries.stop();
  };
  const clear = (text: string) => {
    stopWaiting();
    newestRun++;
    show('', NOTHING);
    change({ text, step: 'idle' });
  };

  const find = (mailboxId: string, query: string) =>
    surroundings.findMessages(mailboxId, `?search=${encodeURIComponent(query)}`);

  async function run(trigger: SearchTrigger, isRepetition = false): Promise<void> {
    stopWaiting();
    const { text } = state.get();
    const query = text.trim();
    const mailboxId = surroundings.getMailboxId();
    if (!query) return clear(text);
    // The folders have not been loaded yet. `changeFolder` follows as soon as one is selected.
    if (!mailboxId) return change({ text, step: 'searching' });

    const guard = guardAccount();
    const ownRun = ++newestRun;
    // During a repetition the error stays on screen until an answer arrives.
    if (!isRepetition) change({ text, step: 'searching' });
    const search = `${mailboxId} ${query}`;
    const found = await find(mailboxId, query);
    if (ownRun !== newestRun || !guard.isCurrent()) return;

    if (found) {
      show(search, found);
      performedCount++;
      analytics.logSearchPerformed({
        trigger,
        queryLength: query.length,
        resultsCount: found.rows.length,
        filterEmails: 'all',
        hasAliasFilter: false,
      });
    } else if (search !== answered) {
      // Results of another text must not stay on screen under this one.
      show('', NOTHING);
    }
    // The user has typed more meanwhile, and the next search replaces this answer.
    if (typing.isPending()) return;
    change({ text, step: found ? 'idle' : 'failed' });
    if (found) return retries.reset();
    if (!isRepetition) surroundings.reportFailure();
    repeat = () => {
      if (guard.isCurrent()) void run(trigger, true);
    };
    retries.schedule();
  }
  const typing = debounce(() => void run('typing'), TYPING_PAUSE_MS, LONGEST_TYPING_MS);

  return {
    state,
    handleChangeText(text) {
      if (!text.trim()) return clear(text);
      retries.stop();
      change({ text, step: 'searching' });
      typing.call();
    },
    handleSubmit() {
      if (state.get().text.trim()) void run('submit');
    },
    setSearchTextWithSearch(text, trigger = 'submit') {
      change({ text, step: 'searching' });
      void run(trigger);
    },
    markResultOpened() {
      hasOpenedResult = true;
    },
    changeFolder() {
      const { text } = state.get();
      clear(text);
      if (text.trim()) void run('folder_switch');
    },
    async readAgain() {
      const { text, step } = state.get();
      const mailboxId = surroundings.getMailboxId();
      if (!answered || !mailboxId || step !== 'idle') return;
      const guard = guardAccount();
      const latestRun = newestRun;
      const found = await find(mailboxId, text.trim());
      if (found && latestRun === newestRun && guard.isCurrent()) show(answered, found);
    },
    stopWaiting,
    reset() {
      analytics.logSearchClosed({ performedCount, openedResult: hasOpenedResult, usedFilters: false });
      performedCount = 0;
      hasOpenedResult = false;
      clear('');
    },
  };
}

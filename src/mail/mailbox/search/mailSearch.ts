import { guardAccount } from '@/accounts/accountGuard';
import { analytics } from '@/analytics';
import type { MessageRow } from '@/mail/records';
import { createSignal, type Signal } from '@/platform/signal';
import { createPatience } from '../../live/patience';
import { debounce } from './debounce';

const TYPING_PAUSE_MS = 400;
const LONGEST_TYPING_MS = 1500;

export type SearchTrigger = 'typing' | 'submit' | 'suggestion' | 'history' | 'folder_switch';

export interface SearchState {
  /** As typed. */
  text: string;
  step: 'idle' | 'searching' | 'failed';
}

/** Where a search looks and where its results go. */
export interface SearchSurroundings {
  getMailboxId: () => string | undefined;
  /** The rows in the service's order, or null when there was no answer. */
  findMessages: (mailboxId: string, params: string) => Promise<MessageRow[] | null>;
  showResults: (rows: MessageRow[]) => void;
  reportFailure: () => void;
}

export interface MailSearch {
  state: Signal<SearchState>;
  handleChangeText: (text: string) => void;
  handleSubmit: () => void;
  setSearchTextWithSearch: (text: string, trigger?: SearchTrigger) => void;
  markResultOpened: () => void;
  reset: () => void;
  /** Another folder was selected while the search is open. */
  changeFolder: () => void;
  /** The screen goes: nothing that was waiting is searched for any more. */
  stopWaiting: () => void;
}

/** Newest first. Rows whose dates say nothing follow their ids, which grow with time. */
export function sortSearchResults(rows: readonly MessageRow[]): MessageRow[] {
  const instants = new Map(rows.map((row) => [row, Date.parse(row.idate || row.date)]));
  return [...rows].sort((a, b) => instants.get(b)! - instants.get(a)! || b.id - a.id);
}

/** One search at a time counts: the newest. Whatever is asked, typed or closed later retires those under way. */
export function createMailSearch(surroundings: SearchSurroundings): MailSearch {
  const state = createSignal<SearchState>({ text: '', step: 'idle' });
  let newestRun = 0;
  /** The folder and query whose results are on screen. */
  let answered = '';
  let performedCount = 0;
  let hasOpenedResult = false;
  /** Set by each search that failed. */
  let repeat = () => {};
  const patience = createPatience(() => repeat());

  const show = (search: string, rows: MessageRow[]) => {
    answered = search;
    surroundings.showResults(rows);
  };
  const stopWaiting = () => {
    typing.cancel();
    patience.stop();
  };
  const clear = (text: string) => {
    stopWaiting();
    newestRun++;
    show('', []);
    state.set({ text, step: 'idle' });
  };

  async function run(trigger: SearchTrigger, isRepetition = false): Promise<void> {
    stopWaiting();
    const { text } = state.get();
    const query = text.trim();
    const mailboxId = surroundings.getMailboxId();
    if (!query || !mailboxId) return clear(text);

    const guard = guardAccount();
    const ownRun = ++newestRun;
    // The page that tells of the failure stays until there is something else to show.
    if (!isRepetition) state.set({ text, step: 'searching' });
    const search = `${mailboxId} ${query}`;
    const rows = await surroundings.findMessages(mailboxId, `?search=${encodeURIComponent(query)}`);
    if (ownRun !== newestRun || !guard.isCurrent()) return;

    if (rows) {
      show(search, sortSearchResults(rows));
      performedCount++;
      analytics.logSearchPerformed({
        trigger,
        queryLength: query.length,
        resultsCount: rows.length,
        filterEmails: 'all',
        hasAliasFilter: false,
      });
    } else if (search !== answered) {
      // What another query found is no answer to this one.
      show('', []);
    }
    // When the user has typed on meanwhile, the run that follows has the answer.
    if (typing.isPending()) return;
    state.set({ text, step: rows ? 'idle' : 'failed' });
    if (rows) return patience.forget();
    if (!isRepetition) surroundings.reportFailure();
    repeat = () => {
      if (guard.isCurrent()) void run(trigger, true);
    };
    patience.wait();
  }
  const typing = debounce(() => void run('typing'), TYPING_PAUSE_MS, LONGEST_TYPING_MS);

  return {
    state,
    handleChangeText(text) {
      if (!text.trim()) return clear(text);
      patience.stop();
      state.set({ text, step: 'searching' });
      typing.call();
    },
    handleSubmit() {
      if (state.get().text.trim()) void run('submit');
    },
    setSearchTextWithSearch(text, trigger = 'submit') {
      state.set({ text, step: 'searching' });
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
    stopWaiting,
    reset() {
      analytics.logSearchClosed({ performedCount, openedResult: hasOpenedResult, usedFilters: false });
      performedCount = 0;
      hasOpenedResult = false;
      clear('');
    },
  };
}

import type { MessageFilterWord } from '@/mail/lists/types';

/** The most rows that can be selected at once. */
export const MAX_SELECTION_COUNT = 100;

interface FilterOption {
  label: 'all' | MessageFilterWord;
  title: string;
}

const FILTER_OPTIONS: readonly FilterOption[] = [
  { label: 'all', title: 'All' },
  { label: 'starred', title: 'Starred' },
  { label: 'attachments', title: 'With attachments' },
  { label: 'unread', title: 'Unread' },
  { label: 'encrypted', title: 'Encrypted' },
];

/** The filters, in the order in which the toolbar names them. */
export const createFilterOptions = (): readonly FilterOption[] => FILTER_OPTIONS;

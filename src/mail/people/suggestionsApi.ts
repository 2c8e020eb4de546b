/*
 * Loads the suggested recipients and copies the results into the `composer` slice, where they can
 * be read without the query's own cache.
 */
import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { SUGGESTION_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import type { Person } from '@/mail/records';
import { composerActions } from './suggestionsSlice';

/** Requests that the search and the composer share. The composer adds its own to this API. */
export const suggestionQueries = createApi({
  reducerPath: 'composerApi',
  baseQuery: createApiBaseQuery,
  endpoints: (build) => ({
    getSuggestions: build.query<{ results: Person[] }, void>({
      query: () => SUGGESTION_URL.GET_SUGGESTIONS,
      onQueryStarted: receiveAnswer(({ results }, { dispatch, getState }) => {
        // Entries equal to the stored ones keep their references. If nothing differs, this is the
        // stored array itself, and setting it leaves the slice's state unchanged.
        const suggestions = copyWithStructuralSharing(getState().composer.suggestions, results);
        dispatch(composerActions.setSuggestions(suggestions));
      }),
    }),
  }),
});

export const { useGetSuggestionsQuery } = suggestionQueries;

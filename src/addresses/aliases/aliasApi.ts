/*
 * Defines the alias requests and carries their answers into the alias slice. Reading the list
 * fills the records, the hidden addresses and the slot count, and also the account's memory;
 * reading the hidden limit fills two counters. Creating only moves the loading flag and leaves the
 * new record to the next reading. The handlers for reading the list and creating take an account
 * guard before they wait, so that a late answer can't change the state of another account.
 */
import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { guardAccount } from '@/accounts/accountGuard';
import { userSelectors } from '@/accounts/userSelectors';
import { ALIAS_URL } from '@/api/endpoints';
import { parseIdentityRejection } from '@/api/identity/rejection';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery, getStoreAccess } from '@/api/pipeline/apiBaseQuery';
import type { ApiError, FirstLoadArg, IdentityHeaders } from '@/api/types';
import type { StoreAccess } from '@/store/state';
import { remember } from '../known/accountMemory';
import type { AddressType, AliasRecord } from '../types';
import { aliasActions } from './aliasSlice';

export interface AliasCreateBody {
  name: string;
  /** The part before the at sign. */
  username: string;
  /** The child at `derivePath` of the account's extended public key. */
  publicKey: string;
  derivePath: number;
  /**
   * Short addresses are excluded: this request creates regular and hidden ones only.
   */
  addressType: Extract<AddressType, 'regular-alias' | 'hidden-alias'>;
}

/**
 * `active` is required in both forms, so a caller that edits only the name or note still has to
 * send the current state.
 */
export type AliasChange = Pick<AliasRecord, 'active'> | Pick<AliasRecord, 'name' | 'note' | 'active'>;

/**
 * Call it only while the account that asked is still current, because the records are remembered
 * under the owner found in the store now. Two regular, one short and one hidden address put four
 * records in `data`, one in `hideMyMail`, and make 2 slots.
 */
function storeAddresses(records: AliasRecord[], { dispatch, getState }: StoreAccess): void {
  // The old lists are kept for comparison: structural sharing reuses the parts that are equal, so
  // an unchanged answer keeps its references and doesn't make selectors report a change.
  const { data, hideMyMail } = getState().alias;
  remember(userSelectors.getMailOwnerId(getState()), { addresses: records });
  const aliases = records.filter(({ addressType }) => addressType !== 'hidden-alias');
  const hidden = records.filter(({ addressType }) => addressType === 'hidden-alias');
  // `data` holds hidden addresses too: a list that must not show them filters by `addressType`.
  dispatch(aliasActions.setData(copyWithStructuralSharing(data, records)));
  dispatch(aliasActions.setHideMyMail(copyWithStructuralSharing(hideMyMail, hidden)));
  // Short addresses don't count towards the limit.
  const slots = aliases.filter(({ addressType }) => addressType !== 'short-alias').length;
  dispatch(aliasActions.setDefaultAliasesCount(slots));
}

export const aliasApi = createApi({
  reducerPath: 'aliasApi',
  baseQuery: createApiBaseQuery,
  endpoints: (build) => ({
    getAliases: build.query<{ results: AliasRecord[] }, FirstLoadArg>({
      query: () => ALIAS_URL.GET_ALIASES,
      onQueryStarted: async (arg, api) => {
        const store = getStoreAccess(api);
        // Has to be taken before the wait, so that it stands for the account that asked.
        const guard = guardAccount(store.getState);
        // `isLoading` rises only when the caller marks a first load, `isValidating` on every
        // reading. Both fall together at the end.
        if (arg?.isMount) store.dispatch(aliasActions.setIsLoading(true));
        store.dispatch(aliasActions.setIsValidating(true));
        // A failure becomes `null` instead of an exception, so the flags below are still lowered
        // and the stored list stays as it was.
        const answer = await api.queryFulfilled.catch((failure) => {
          if (guard.isCurrent()) console.error('Failed to fetch aliases: ', failure.error);
          return null;
        });
        // After a change of account nothing is written, not even the flags, since they now
        // describe the other account.
        if (!guard.isCurrent()) return;
        // Stored before the flags fall, so that nobody sees a finished reading with the old list.
        if (answer) storeAddresses(answer.data.results, store);
        store.dispatch(aliasActions.setIsValidating(false));
        store.dispatch(aliasActions.setIsLoading(false));
      },
    }),
    createAlias: build.mutation<
      { success: boolean; id: string },
      AliasCreateBody & { identityHeaders?: IdentityHeaders }
    >({
      // The identity headers are taken out of the argument so that they travel as request headers
      // and not in the body.
      query: ({ identityHeaders, ...body }) => ({
        url: ALIAS_URL.CREATE_ALIAS,
        method: 'POST',
        headers: identityHeaders,
        body,
      }),
      transformErrorResponse: (error: ApiError) => {
        // An identity rejection is passed on without a log entry; the caller receives the error
        // unchanged in both cases.
        if (!parseIdentityRejection(error)) {
          console.error('API createAlias - transformErrorResponse:', error);
        }
        return error;
      },
      // After a success the list is read again, which sets `isLoading` back.
      onQueryStarted: async (_body, api) => {
        const store = getStoreAccess(api);
        const guard = guardAccount(store.getState);
        store.dispatch(aliasActions.setIsLoading(true));
        // Both outcomes become a boolean, so a failed request doesn't also surface here as an
        // unhandled rejection.
        const isCreated = await api.queryFulfilled.then(
          () => true,
          () => false,
        );
        if (!isCreated && guard.isCurrent()) store.dispatch(aliasActions.setIsLoading(false));
      },
    }),
    updateAlias: build.mutation<unknown, { id: string } & AliasChange>({
      query: ({ id, ...body }) => ({
        url: ALIAS_URL.UPDATE_ALIAS(id),
        method: 'PATCH',
        answer: 'status',
        body,
      }),
    }),
    deleteAlias: build.mutation<unknown, string>({
      query: (id) => ({ url: ALIAS_URL.DELETE_ALIAS(id), method: 'DELETE', answer: 'status' }),
    }),
    checkDomainAddressAvailability: build.query<unknown, { domainId: string; username: string }>({
      query: ({ domainId, username }) => ({
        url: ALIAS_URL.CHECK_DOMAIN_ADDRESS(domainId, username),
        answer: 'status',
      }),
    }),
    getHmmNumberAndLimit: build.query<
      { results: { numberOfHiddenAddresses: number; limit: number | null } },
      void
    >({
      // One answer sets both the count and the limit. A `null` limit is stored as it is, not
      // turned into 0.
      query: () => ALIAS_URL.GET_HIDDEN_LIMIT,
      onQueryStarted: receiveAnswer(({ results }, { dispatch }) => {
        dispatch(aliasActions.setCurrentHmmCount(results.numberOfHiddenAddresses));
        dispatch(aliasActions.setMaxHmmCount(results.limit));
      }, 'Failed to fetch HMM limits: '),
    }),
  }),
});

export const {
  useGetAliasesQuery,
  useLazyGetAliasesQuery,
  useCreateAliasMutation,
  useUpdateAliasMutation,
  useDeleteAliasMutation,
  useLazyCheckDomainAddressAvailabilityQuery,
  useGetHmmNumberAndLimitQuery,
  useLazyGetHmmNumberAndLimitQuery,
} = aliasApi;

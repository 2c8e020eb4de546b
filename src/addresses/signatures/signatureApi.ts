/*
 * Declares the calls that list, create, change and delete signatures, and derives React hooks from
 * them. A list answer does not stay in the query cache alone: it is normalised, handed to
 * `remember` under the mail owner's id and written to the signature slice, from which the editor
 * reads it. The three mutations declare neither cache tags nor a handler, so nothing here
 * refreshes the list after them.
 */
import { copyWithStructuralSharing, createApi } from '@reduxjs/toolkit/query/react';
import { userSelectors } from '@/accounts/userSelectors';
import { SIGNATURE_URL } from '@/api/endpoints';
import { receiveAnswer } from '@/api/layers/receiveAnswer';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';
import { remember } from '../known/accountMemory';
import type { SignatureRecord } from '../types';
import { signatureActions } from './signatureSlice';

export type SignatureSaveBody = Omit<SignatureRecord, 'id' | 'created' | 'updated'>;

export const signatureApi = createApi({
  reducerPath: 'signatureApi',
  baseQuery: createApiBaseQuery,
  endpoints: (build) => ({
    getSignatures: build.query<{ signatures: SignatureRecord[] }, void>({
      query: () => SIGNATURE_URL.GET_SIGNATURES,
      onQueryStarted: receiveAnswer(({ signatures }, { dispatch, getState }) => {
        // A record whose `aliases` is not an array gets an empty one, because
        // `resolveSignatureForAlias` calls `aliases.includes` on each record it searches.
        const records = signatures.map((signature) =>
          Array.isArray(signature.aliases) ? signature : { ...signature, aliases: [] },
        );
        remember(userSelectors.getMailOwnerId(getState()), { signatures: records });
        // Records equal to the stored ones keep their old references, so a repeated answer with
        // the same content causes no new render in components that select them.
        dispatch(signatureActions.setData(copyWithStructuralSharing(getState().signature.data, records)));
      }, 'Failed to fetch signatures: '),
    }),
    createSignature: build.mutation<{ success: boolean; id: string }, SignatureSaveBody>({
      query: (body) => ({ url: SIGNATURE_URL.CREATE_SIGNATURE, method: 'POST', body }),
    }),
    updateSignature: build.mutation<{ success: boolean; id: string }, SignatureSaveBody & { id: string }>({
      // The id goes into the URL and is left out of the body.
      query: ({ id, ...body }) => ({ url: SIGNATURE_URL.UPDATE_SIGNATURE(id), method: 'PUT', body }),
    }),
    deleteSignature: build.mutation<unknown, string>({
      query: (id) => ({ url: SIGNATURE_URL.DELETE_SIGNATURE(id), method: 'DELETE', answer: 'status' }),
    }),
  }),
});

export const {
  useGetSignaturesQuery,
  useLazyGetSignaturesQuery,
  useCreateSignatureMutation,
  useUpdateSignatureMutation,
  useDeleteSignatureMutation,
} = signatureApi;

import { createApi } from '@reduxjs/toolkit/query/react';
import { AI_API_URL } from '@/api/endpoints';
import { createAiApiBaseQuery } from '@/api/pipeline/aiBaseQuery';

export const securityHelperApi = createApi({
  reducerPath: 'securityHelperApi',
  baseQuery: createAiApiBaseQuery,
  endpoints: (build) => ({
    /** Tells whether the subject or the text holds anything that should not be sent unencrypted. */
    checkForSensitiveData: build.mutation<
      { subject: boolean; message: boolean },
      { text: string; subject?: string }
    >({
      query: ({ text, subject }) => ({
        url: AI_API_URL.SECURITY_HELPER.POST_DATA,
        method: 'POST',
        body: { text, subject: subject || undefined },
      }),
    }),
  }),
});

export const { useCheckForSensitiveDataMutation } = securityHelperApi;

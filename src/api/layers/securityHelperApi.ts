/*
 * Creates an RTK Query API on the AI base query, with no endpoints yet.
 */
import { createApi } from '@reduxjs/toolkit/query/react';
import { createAiApiBaseQuery } from '@/api/pipeline/aiBaseQuery';

export const securityHelperApi = createApi({
  reducerPath: 'securityHelperApi',
  baseQuery: createAiApiBaseQuery,
  endpoints: () => ({}),
});

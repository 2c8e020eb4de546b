import { createApi } from '@reduxjs/toolkit/query/react';
import { createApiBaseQuery } from '@/api/pipeline/apiBaseQuery';

/** The request cache of messages. `messageQueries` adds the requests that read, `messageApi` those that change. */
export const messageLayer = createApi({
  reducerPath: 'messageApi',
  baseQuery: createApiBaseQuery,
  tagTypes: ['Messages', 'Threads'],
  endpoints: () => ({}),
});

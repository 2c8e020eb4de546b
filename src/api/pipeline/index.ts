export { createAiApiBaseQuery } from './aiBaseQuery';
export { type ApiEndpointOptions, createApiBaseQuery } from './apiBaseQuery';
export { getAuthHeaderRecord } from './authHeaders';
export { CLIENT_INFO } from './clientHeaders';
export type { ApiRequest } from './request';

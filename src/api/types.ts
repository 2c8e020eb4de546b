/** The service's record of a refusal. */
export interface ApiErrorData {
  error?: string;
  message?: string;
  code?: string;
  /** Seconds. */
  retry_after?: number | null;
  details?: string[];
  challenge?: unknown;
  reason?: string;
  /** Set by an identity check that failed: an earlier request may have succeeded although its answer was lost. */
  isPerhapsDone?: boolean;
}

/** The failure of a request to the service. It is returned as a value, never thrown across areas. */
export interface ApiError {
  status: number | 'FETCH_ERROR' | 'TIMEOUT_ERROR' | 'CUSTOM_ERROR';
  data?: ApiErrorData;
  error?: string;
}

/** The headers that the identity gate adds to a sensitive request. */
export type IdentityHeaders = {
  /** The account that started the action. Another one may become active while a ticket or captcha takes its time. */
  'x-user-id'?: string;
  'x-client-id'?: string;
  'x-context-token'?: string;
  'x-challenge-id'?: string;
  'x-challenge-type'?: 'pow' | 'captcha';
  'x-challenge-solution'?: string;
};

/** The body of PUT /v1/users/devices. */
export interface DeviceRegistration {
  deviceId: string;
  token: string;
  platform: 'android';
  notifications: { enabled: boolean };
}

/**
 * Distinguishes a screen's first load, which shows a loader, from later ones. Each value has a cache entry of its own.
 */
// biome-ignore lint/suspicious/noConfusingVoidType: nothing but `void` lets callers leave the argument out
export type FirstLoadArg = { isMount: boolean } | void;

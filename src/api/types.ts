/** What the service says about a refusal. */
export interface ApiErrorData {
  error?: string;
  message?: string;
  code?: string;
  /** Seconds. */
  retry_after?: number | null;
  details?: string[];
  challenge?: unknown;
  reason?: string;
  /** Of a check that gave up: a request before may have passed it, and its answer was lost. */
  isPerhapsDone?: boolean;
}

/** The failure of every service request: a value, never thrown across areas. */
export interface ApiError {
  status: number | 'FETCH_ERROR' | 'TIMEOUT_ERROR' | 'CUSTOM_ERROR';
  data?: ApiErrorData;
  error?: string;
}

/** What the identity gate adds to a sensitive request. */
export type IdentityHeaders = {
  /** Who began the action: a ticket and a captcha take their time, and another account may be active by then. */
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
 * Tells the first load of a screen, which shows a loader, from later ones. Each value has a cache entry of its own.
 */
// biome-ignore lint/suspicious/noConfusingVoidType: nothing but `void` lets callers leave the argument out
export type FirstLoadArg = { isMount: boolean } | void;

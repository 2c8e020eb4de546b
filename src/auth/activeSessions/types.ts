/** One place where the account is signed in, as the service reports it. */
export interface SessionRecord {
  id: string;
  isCurrent: boolean;
  lastActivity: string;
  location: { city?: string; capital?: string; country?: string } | null;
  userAgent: string;
  parsedDevice: unknown;
  mobileInfo: {
    app?: string;
    appVersion?: string;
    device?: string;
    platform?: string;
    osVersion?: string;
  } | null;
}

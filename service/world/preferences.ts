import { bool, int, list, oneOf, optional, type Read, record, type Shape, text } from '../http/schema';

/** The settings in a user's profile, each with the check of its new value. */
export const PREFERENCES = {
  timeFormat: optional(oneOf('12h', '24h')),
  timezoneAuto: optional(bool),
  timezone: optional(text),
  signaturesEnabled: optional(bool),
  securityHelperEnabled: optional(bool),
  authenticatorApp: optional(text),
  mailboxPositions: optional(list(record({ id: text, index: int }))),
} satisfies Shape;

type Changes = Read<typeof PREFERENCES>;

export type Preferences = { [Name in keyof Changes]-?: NonNullable<Changes[Name]> };

/**
 * Defines the two segments of the settings home and the rules for choosing one, from an untyped
 * route parameter to the segment that may be shown.
 */
export const SETTINGS_SEGMENT = { BUSINESS: 'business', PERSONAL: 'personal' } as const;

type SettingsSegment = (typeof SETTINGS_SEGMENT)[keyof typeof SETTINGS_SEGMENT];

export const DEFAULT_SETTINGS_SEGMENT: SettingsSegment = 'business';

export const SETTINGS_SEGMENT_OPTIONS = Object.freeze([
  { value: 'business', label: 'Business' },
  { value: 'personal', label: 'Personal' },
] as const);

export const isSettingsSegment = (value: unknown): value is SettingsSegment =>
  value === 'business' || value === 'personal';

/**
 * Anything but the two known names, undefined included, gives the default: 'personal' stays
 * 'personal', while 'other' becomes 'business'.
 */
export const getInitialSettingsSegment = (section: unknown): SettingsSegment =>
  isSettingsSegment(section) ? section : DEFAULT_SETTINGS_SEGMENT;

/** Users without an organisation to manage always see the personal settings. */
export const resolveVisibleSettingsSegment = (
  segment: SettingsSegment,
  showSwitch: boolean,
): SettingsSegment => (showSwitch ? segment : 'personal');

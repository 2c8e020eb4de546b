export { KEYBOARD_BOTTOM_OFFSET, KEYBOARD_DISMISS_MODE } from '@/ui/inputs/keyboard';
export { SETTINGS_TOGGLE_GREEN, SettingsCardRow } from './SettingsCardRow';
export { SettingsGlassHeader } from './SettingsGlassHeader';
export { SettingsGroup } from './SettingsGroup';
export { SettingsItemIcon } from './SettingsItemIcon';
export { SubSettingsHeader } from './SubSettingsHeader';

export { type AlertButton, type AlertOptions, VorlixAlert } from './alertQueue';
export { VorlixAlertHost } from './VorlixAlertHost';

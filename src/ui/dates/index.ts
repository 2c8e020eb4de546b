export {
  type DateInput,
  formatLastActivity,
  formatMessageDate,
  formatMobileFullTimestamp,
  formatMobileShortTimestamp,
  formatMobileThreadDate,
  getDaysPeriodText,
  isExpiredEncryptionMessage,
  timeUntil,
} from './formatDate';
export { writeDate } from './writeDate';

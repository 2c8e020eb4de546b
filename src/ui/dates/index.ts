export {
  type DateInput,
  formatLastActivity,
  formatMessageDate,
  formatMobileFullTimestamp,
  formatMobileShortTimestamp,
  formatMobileThreadDate,
  getDaysPeriodText,
  isExpiredEncryptionMessage,
  type TimeFormat,
  type TimeLeft,
  timeUntil,
} from './formatDate';
export { writeDate } from './writeDate';

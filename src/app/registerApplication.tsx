/*
 * Sets up things that must exist before the first render, then registers the root component. The
 * clean-up hooks and the push handler come before registration. On native platforms the host
 * starts the component by its registered name.
 */
import { AppRegistry } from 'react-native';
import { configureReanimatedLogger, ReanimatedLogLevel } from 'react-native-reanimated';
import { enableScreens } from 'react-native-screens';
import { forgetAttachmentsWithDevice } from '@/attachments/cache';
import { forgetSearchesWithLastAccount } from '@/mail/mailbox/search/searchHistory';
import { forgetSmartCardsWithDevice } from '@/smartcards/messageMemo';
import { App } from './App';
import { handleBackgroundPush } from './push/handleBackgroundPush';

const APP_NAME = 'vorlixmail';

export function registerApplication(): void {
  enableScreens(true);
  configureReanimatedLogger({ level: ReanimatedLogLevel.warn, strict: false });
  forgetSearchesWithLastAccount();
  forgetAttachmentsWithDevice();
  forgetSmartCardsWithDevice();
  handleBackgroundPush();
  AppRegistry.registerComponent(APP_NAME, () => App);
  // Only a browser has `document`. No native host starts the application there, so it is mounted
  // here.
  if (typeof document !== 'undefined') {
    AppRegistry.runApplication(APP_NAME, { rootTag: document.getElementById('root') });
  }
}

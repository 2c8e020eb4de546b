import { getApps } from '@react-native-firebase/app';
import {
  AndroidImportance,
  AndroidNotificationPriority,
  AndroidNotificationVisibility,
  addNotificationReceivedListener,
  addNotificationResponseReceivedListener,
  addPushTokenListener,
  DEFAULT_ACTION_IDENTIFIER,
  dismissAllNotificationsAsync,
  dismissNotificationAsync,
  type FirebaseRemoteMessage,
  getDevicePushTokenAsync,
  getLastNotificationResponse,
  getPermissionsAsync,
  type Notification,
  type NotificationResponse,
  type NotificationTaskPayload,
  registerTaskAsync,
  requestPermissionsAsync,
  scheduleNotificationAsync,
  setBadgeCountAsync,
  setNotificationCategoryAsync,
  setNotificationChannelAsync,
  setNotificationHandler,
} from 'expo-notifications';
import { defineTask } from 'expo-task-manager';
import { getAppState } from './appState';
import type {
  createNotificationChannel as createInPage,
  getNotificationPermissionStatus as getPermissionInPage,
  handlePushInBackground as handleInPage,
  NotificationPress,
  onPushMessage as onMessageInPage,
  onNotificationPress as onPressInPage,
  PushMessage,
  showNotification as showInPage,
} from './notifications';
import { phoneModule } from './phoneModule.native';
import { duringSystemPrompt } from './systemPrompt';

export type * from './notifications';

const ACCENT = '#0DF189';
const BACKGROUND_TASK = 'vorlix-push';

/** Null for a notification that the application itself has made. */
function getRemoteMessage({ request: { trigger } }: Notification): Partial<FirebaseRemoteMessage> | null {
  const isRemote = trigger !== null && 'type' in trigger && trigger.type === 'push';
  return isRemote ? (trigger.remoteMessage ?? {}) : null;
}

/** Without the file that names its push service, a build gets no messages. */
export const isPushAvailable = (): boolean => getApps().length > 0;

// A message that arrives on screen is shown by the application itself, with the sender for its title.
setNotificationHandler({
  handleNotification: async (notification) => {
    const isOwn = getRemoteMessage(notification) === null;
    return { shouldShowBanner: isOwn, shouldShowList: isOwn, shouldPlaySound: isOwn, shouldSetBadge: false };
  },
});

export const getNotificationPermissionStatus: typeof getPermissionInPage = async () => {
  try {
    const { granted, canAskAgain } = await getPermissionsAsync();
    if (granted) return 'granted';
    return canAskAgain ? 'unknown' : 'denied';
  } catch (error) {
    console.warn('[Push] The permission can’t be read:', error);
    return 'unknown';
  }
};

export async function requestUserPermission(): Promise<boolean> {
  return (await duringSystemPrompt(() => requestPermissionsAsync())).granted;
}

export async function getPushToken(): Promise<string | null> {
  if (!isPushAvailable()) return null;
  const { data } = await getDevicePushTokenAsync();
  return typeof data === 'string' && data !== '' ? data : null;
}

export function onPushToken(listener: (token: string) => void): () => void {
  const subscription = addPushTokenListener(({ data }) => {
    if (typeof data === 'string' && data !== '') listener(data);
  });
  return () => subscription.remove();
}

export const createNotificationChannel: typeof createInPage = async ({ id, name, description }) => {
  await setNotificationChannelAsync(id, {
    // With the system's own sound: any name would be that of a file in the application.
    ...{ name, description, enableVibrate: true },
    importance: AndroidImportance.HIGH,
    lockscreenVisibility: AndroidNotificationVisibility.PUBLIC,
  });
};

/** The phone keeps every set of buttons for good, with the codes in their titles: a few names go round. */
const BUTTON_SETS = 8;
let buttonSets = 0;

export const showNotification: typeof showInPage = async ({ id, title, body, channelId, data, action }) => {
  // A notification finds its buttons by the name of their set, in which the library wants letters and digits only.
  const set = action && `buttons${buttonSets++ % BUTTON_SETS}`;
  if (set) {
    const options = { opensAppToForeground: false };
    await setNotificationCategoryAsync(set, [{ identifier: action.id, buttonTitle: action.title, options }]);
  }
  await scheduleNotificationAsync({
    ...(id && { identifier: id }),
    content: {
      ...{ title, body, data, color: ACCENT, priority: AndroidNotificationPriority.HIGH },
      ...(set && { categoryIdentifier: set }),
    },
    trigger: { channelId },
  });
};

export const removeNotification = (id: string): Promise<void> => dismissNotificationAsync(id);

export async function removeAllNotifications(): Promise<void> {
  await dismissAllNotificationsAsync();
  await setBadgeCountAsync(0);
}

/**
 * As it was sent. What the library makes of it takes a letter's text for the whole data when that text looks like JSON: its
 * writer could then choose the sender that is shown.
 */
function toMessage({ messageId, notification, data }: Partial<FirebaseRemoteMessage>): PushMessage {
  const { dataString: _copy, ...sent } = (data ?? {}) as Record<string, unknown>;
  return {
    messageId: messageId ?? undefined,
    notification: notification
      ? { title: notification.title ?? undefined, body: notification.body ?? undefined }
      : undefined,
    data: sent,
  };
}

export const onPushMessage: typeof onMessageInPage = (listener) => {
  const subscription = addNotificationReceivedListener((notification) => {
    const message = getRemoteMessage(notification);
    if (message) listener(toMessage(message));
  });
  return () => subscription.remove();
};

const isButton = ({ actionIdentifier }: NotificationResponse) =>
  actionIdentifier !== DEFAULT_ACTION_IDENTIFIER;

/**
 * A task gets the data of the application's own notifications as a text. In a notification that was sent, that text can be a
 * letter's: nothing of it is data.
 */
function readData(notification: Notification): Record<string, unknown> {
  const { content } = notification.request;
  if (content.data) return content.data;
  const text = 'dataString' in content && getRemoteMessage(notification) === null && content.dataString;
  return typeof text === 'string' ? JSON.parse(text) : {};
}

const toPress = (response: NotificationResponse): NotificationPress => ({
  actionId: isButton(response) ? response.actionIdentifier : undefined,
  notificationId: response.notification.request.identifier,
  data: readData(response.notification),
});

/** Whatever the library has made of the data, it tells as it was sent. See `toMessage`. */
function tellPress(response: NotificationResponse, listener: (press: NotificationPress) => void): void {
  const { notification } = response;
  const press = toPress(response);
  const message = getRemoteMessage(notification);
  const isTextTaken = message !== null && 'dataString' in notification.request.content;
  if (!isTextTaken) listener(press);
  else if (message.data) listener({ ...press, data: toMessage(message).data ?? {} });
  else {
    phoneModule.getPressedMessage().then(
      (data) => listener({ ...press, data }),
      (error) => console.warn('[Push] It can’t be told which message was pressed:', error),
    );
  }
}

/** The library tells some presses twice, and the last one again to everybody who asks for the launching one. */
let lastPress = '';
function isRepeated({ actionIdentifier, notification: { date, request } }: NotificationResponse): boolean {
  const press = [date, request.identifier, actionIdentifier].join();
  const isSame = press === lastPress;
  lastPress = press;
  return isSame;
}

export const onNotificationPress: typeof onPressInPage = (listener) => {
  const launching = getLastNotificationResponse();
  // No button opens the application: its press was dealt with while there was no screen.
  if (launching && !isButton(launching) && !isRepeated(launching)) tellPress(launching, listener);
  const subscription = addNotificationResponseReceivedListener((response) => {
    const isForTask = isButton(response) && getAppState() !== 'active';
    if (!isForTask && !isRepeated(response)) tellPress(response, listener);
  });
  return () => subscription.remove();
};

/**
 * A message without a text of its own, but with one of these in its data, is shown by the library as well. That takes it a
 * moment: only what stands there can be removed.
 */
async function removeTwin({ messageId, data = {} }: PushMessage, shownId?: string): Promise<void> {
  const twin = data.tag ?? messageId;
  const isShownTwice = (data.title || data.message) && typeof twin === 'string' && twin !== shownId;
  if (isShownTwice) await dismissNotificationAsync(twin);
}

export const handlePushInBackground: typeof handleInPage = ({ onMessage, onPress }) => {
  // The system may end the process as soon as the task is over.
  defineTask<NotificationTaskPayload>(BACKGROUND_TASK, async ({ data }) => {
    if ('actionIdentifier' in data) return onPress(toPress(data));
    // On screen the task runs as well, beside the listener.
    if (data.notification || getAppState() === 'active') return;
    const message = toMessage(data as Partial<FirebaseRemoteMessage>);
    const shownId = await onMessage(message);
    await removeTwin(message, shownId).catch(() => undefined);
  });
  registerTaskAsync(BACKGROUND_TASK).catch((error) =>
    console.warn('[Push] No messages while the application is closed:', error),
  );
};

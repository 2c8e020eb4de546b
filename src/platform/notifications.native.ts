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

/** Null for notifications that the application itself has shown. */
function getRemoteMessage({ request: { trigger } }: Notification): Partial<FirebaseRemoteMessage> | null {
  const isRemote = trigger !== null && 'type' in trigger && trigger.type === 'push';
  return isRemote ? (trigger.remoteMessage ?? {}) : null;
}

/** A build without the Firebase file gets no push messages. */
export const isPushAvailable = (): boolean => getApps().length > 0;

// While the application is on screen, it shows messages itself, with the sender as the title.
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
    // Without `sound` the system's own is played. A name would mean a file in the application.
    name,
    description,
    enableVibrate: true,
    importance: AndroidImportance.HIGH,
    lockscreenVisibility: AndroidNotificationVisibility.PUBLIC,
  });
};

/**
 * The phone keeps every set of buttons for good, and their titles hold codes. So a few names are reused, and old sets
 * are replaced.
 */
const BUTTON_SETS = 8;
let buttonSets = 0;

export const showNotification: typeof showInPage = async ({ id, title, body, channelId, data, action }) => {
  // A notification names its set of buttons. The library allows only letters and digits in the name.
  const set = action && `buttons${buttonSets++ % BUTTON_SETS}`;
  if (set) {
    const options = { opensAppToForeground: false };
    await setNotificationCategoryAsync(set, [{ identifier: action.id, buttonTitle: action.title, options }]);
  }
  await scheduleNotificationAsync({
    ...(id && { identifier: id }),
    content: {
      title,
      body,
      data,
      color: ACCENT,
      priority: AndroidNotificationPriority.HIGH,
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
 * Reads the message as it was sent. When a mail's text looks like JSON, the library takes it for the message's data: a
 * sender could then choose the name that is shown as theirs.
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
 * In the background, the data of the application's own notifications arrives as a text. The same field of a push
 * message may hold a mail's text, so it is ignored there.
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

/** Reports a press with the data as it was sent, not as the library reads it. See `toMessage`. */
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
      (error) => console.warn('[Push] The pressed message can’t be read:', error),
    );
  }
}

/**
 * The library reports some presses twice. It also returns the last one each time it is asked for the press that started
 * the application.
 */
let lastPress = '';
function isRepeated({ actionIdentifier, notification: { date, request } }: NotificationResponse): boolean {
  const press = [date, request.identifier, actionIdentifier].join();
  const isSame = press === lastPress;
  lastPress = press;
  return isSame;
}

export const onNotificationPress: typeof onPressInPage = (listener) => {
  const launching = getLastNotificationResponse();
  // Buttons don't open the application. Their presses were handled in the background.
  if (launching && !isButton(launching) && !isRepeated(launching)) tellPress(launching, listener);
  const subscription = addNotificationResponseReceivedListener((response) => {
    const isForTask = isButton(response) && getAppState() !== 'active';
    if (!isForTask && !isRepeated(response)) tellPress(response, listener);
  });
  return () => subscription.remove();
};

/**
 * When a message's data holds `title` or `message`, the library shows a notification for it as well, beside the
 * application's. It appears after a moment, and can be removed only then.
 */
async function removeTwin({ messageId, data = {} }: PushMessage, shownId?: string): Promise<void> {
  const twin = data.tag ?? messageId;
  const isShownTwice = (data.title || data.message) && typeof twin === 'string' && twin !== shownId;
  if (isShownTwice) await dismissNotificationAsync(twin);
}

export const handlePushInBackground: typeof handleInPage = ({ onMessage, onPress }) => {
  // The system may end the process when this promise resolves.
  defineTask<NotificationTaskPayload>(BACKGROUND_TASK, async ({ data }) => {
    if ('actionIdentifier' in data) return onPress(toPress(data));
    // On screen the listener of `onPushMessage` handles the message. The task runs as well.
    if (data.notification || getAppState() === 'active') return;
    const message = toMessage(data as Partial<FirebaseRemoteMessage>);
    const shownId = await onMessage(message);
    await removeTwin(message, shownId).catch(() => undefined);
  });
  registerTaskAsync(BACKGROUND_TASK).catch((error) =>
    console.warn('[Push] No messages while the application is closed:', error),
  );
};

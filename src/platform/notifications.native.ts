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
import type {
  createNotificationChannel as createInPage,
  getNotificationPermission as getPermissionInPage,
  handlePushInBackground as handleInPage,
  NotificationPress,
  onPushMessage as onMessageInPage,
  onNotificationPress as onPressInPage,
  PushMessage,
  showNotification as showInPage,
} from './notifications';
import { duringSystemPrompt } from './systemPrompt';

export type * from './notifications';

const ACCENT = '#0DF189';
const BACKGROUND_TASK = 'vorlix-push';

const isRemote = ({ request }: Notification) =>
  request.trigger !== null && 'type' in request.trigger && request.trigger.type === 'push';

/** Without the file that names its push service, a build gets no messages. */
export const isPushAvailable = (): boolean => getApps().length > 0;

// A message that arrives on screen is shown by the application itself, with the sender for its title.
setNotificationHandler({
  handleNotification: async (notification) => {
    const isOwn = !isRemote(notification);
    return { shouldShowBanner: isOwn, shouldShowList: isOwn, shouldPlaySound: isOwn, shouldSetBadge: false };
  },
});

export const getNotificationPermission: typeof getPermissionInPage = async () => {
  const { granted, canAskAgain } = await getPermissionsAsync();
  if (granted) return 'granted';
  return canAskAgain ? 'unknown' : 'denied';
};

export async function askForNotifications(): Promise<boolean> {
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
    ...{ name, description, sound: 'default', enableVibrate: true },
    importance: AndroidImportance.HIGH,
    lockscreenVisibility: AndroidNotificationVisibility.PUBLIC,
  });
};

export const showNotification: typeof showInPage = async ({ id, title, body, channelId, data, action }) => {
  // The system knows the buttons of a notification by their set, and the set by its name.
  const set = action && `${action.id}:${action.title}`;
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

const asText = (value: unknown) => (typeof value === 'string' ? value : undefined);

const toMessage = ({ request: { identifier, content } }: Notification): PushMessage => ({
  messageId: identifier,
  notification: { title: content.title ?? undefined, body: content.body ?? undefined },
  data: content.data,
});

export const onPushMessage: typeof onMessageInPage = (listener) => {
  const subscription = addNotificationReceivedListener((notification) => {
    if (isRemote(notification)) listener(toMessage(notification));
  });
  return () => subscription.remove();
};

const toPress = ({
  actionIdentifier,
  notification: { request },
}: NotificationResponse): NotificationPress => ({
  actionId: actionIdentifier === DEFAULT_ACTION_IDENTIFIER ? undefined : actionIdentifier,
  notificationId: request.identifier,
  data: request.content.data ?? {},
});

export const onNotificationPress: typeof onPressInPage = (listener) => {
  const launching = getLastNotificationResponse();
  if (launching) listener(toPress(launching));
  const subscription = addNotificationResponseReceivedListener((response) => listener(toPress(response)));
  return () => subscription.remove();
};

/** The system delivers the data as one text, or each value by itself. */
function readData({ dataString, ...data }: Record<string, unknown>): Record<string, unknown> {
  try {
    const parsed: unknown = JSON.parse(asText(dataString) ?? '');
    if (parsed !== null && typeof parsed === 'object') return { ...data, ...parsed };
  } catch {
    // Then there is no such text.
  }
  return data;
}

export const handlePushInBackground: typeof handleInPage = ({ onMessage, onPress }) => {
  defineTask<NotificationTaskPayload>(BACKGROUND_TASK, async ({ data }) => {
    if ('actionIdentifier' in data) onPress(toPress(data));
    else if (!data.notification) onMessage({ data: readData(data.data) });
  });
  registerTaskAsync(BACKGROUND_TASK).catch((error) =>
    console.warn('[Push] No messages while the application is closed:', error),
  );
};

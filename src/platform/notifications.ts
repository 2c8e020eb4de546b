import { getAppState } from './appState';
import { createSignal } from './signal';
import type { NotificationPermissionStatus, PushMessage, ShownNotification } from './types';
import { addToDevice } from './vorlixDevice';

export type { NotificationPermissionStatus, PushMessage, ShownNotification } from './types';

export interface NotificationPress {
  /** The pressed button. Missing when the notification itself was pressed. */
  actionId?: string;
  notificationId?: string;
  data: Record<string, unknown>;
}

interface NotificationChannel {
  id: string;
  name: string;
  description: string;
}

/** Both never reject. When they resolve, the system may end the process. */
interface BackgroundHandlers {
  /**
   * Called only for messages that the system doesn't show itself. Resolves to the id of the notification that was
   * shown, if any.
   */
  onMessage: (message: PushMessage) => Promise<string | undefined>;
  /** Called only for buttons: a press on the notification itself opens the application. */
  onPress: (press: NotificationPress) => Promise<void>;
}

interface PretendedPhone {
  token: string | null;
  permission: NotificationPermissionStatus;
  /** How the user will answer the system's question. */
  answer: boolean;
}

/** A browser gets no push messages. Builds for the local service simulate a phone that does. */
const phone: PretendedPhone = { token: null, permission: 'unknown', answer: true };
const shown: (ShownNotification & { id: string })[] = [];
const tokens = createSignal<string | null>(null);
const messages = createSignal<PushMessage | null>(null);
const presses = createSignal<NotificationPress | null>(null);
let background: BackgroundHandlers = { onMessage: async () => undefined, onPress: async () => {} };
let count = 0;

function putUp(notification: ShownNotification): void {
  count += 1;
  const { id = `notification-${count}` } = notification;
  const known = shown.findIndex((other) => other.id === id);
  shown.splice(known < 0 ? shown.length : known, known < 0 ? 0 : 1, { ...notification, id });
  if (typeof Notification === 'undefined' || Notification.permission !== 'granted') return;
  const own = new Notification(notification.title, { body: notification.body, tag: id });
  own.onclick = () => presses.set({ notificationId: id, data: notification.data });
}

if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') {
  addToDevice({
    notifications: shown,
    setPush: ({ token = phone.token, permission = phone.permission, answer = phone.answer }) => {
      const isNew = token !== phone.token;
      Object.assign(phone, { token, permission, answer });
      if (isNew) tokens.set(token);
    },
    deliverPush: (message) => {
      const { notification, data = {} } = message;
      if (getAppState() === 'active') messages.set(message);
      else if (!notification) void background.onMessage(message);
      else putUp({ title: notification.title ?? '', body: notification.body ?? '', channelId: '', data });
    },
    pressNotification: (notificationId, actionId) => {
      const notification = shown.find(({ id }) => id === notificationId);
      if (!notification) return;
      const press = { notificationId, actionId, data: notification.data };
      // A press on the text opens the application. A button doesn't.
      if (actionId && getAppState() !== 'active') void background.onPress(press);
      else presses.set(press);
    },
  });
}

/** Whether this installation can get push messages. */
export const isPushAvailable = (): boolean => phone.token !== null;

export const getNotificationPermissionStatus = async (): Promise<NotificationPermissionStatus> =>
  phone.permission;

/** Asks for the permission to show notifications, if the system still allows the question. */
export async function requestUserPermission(): Promise<boolean> {
  if (phone.permission === 'unknown') phone.permission = phone.answer ? 'granted' : 'denied';
  return phone.permission === 'granted';
}

/** The push service's token for this installation. Null when there is none. */
export const getPushToken = async (): Promise<string | null> => phone.token;

export const onPushToken = (listener: (token: string) => void): (() => void) =>
  tokens.listen((token) => {
    if (token) listener(token);
  });

export async function createNotificationChannel(_channel: NotificationChannel): Promise<void> {}

export const showNotification = async (notification: ShownNotification): Promise<void> => putUp(notification);

export async function removeNotification(id: string): Promise<void> {
  const place = shown.findIndex((notification) => notification.id === id);
  if (place >= 0) shown.splice(place, 1);
}

/** Also removes the number on the application's icon. */
export async function removeAllNotifications(): Promise<void> {
  shown.length = 0;
}

/** Called for messages that arrive while the application is on screen. */
export const onPushMessage = (listener: (message: PushMessage) => void): (() => void) =>
  messages.listen((message) => {
    if (message) listener(message);
  });

/** Called for each press, also for the one that started the application. */
export const onNotificationPress = (listener: (press: NotificationPress) => void): (() => void) =>
  presses.listen((press) => {
    if (press) listener(press);
  });

/**
 * Handles messages and presses in the background, also when the system has started no screen. Call this while the
 * application loads.
 */
export function handlePushInBackground(handlers: BackgroundHandlers): void {
  background = handlers;
}

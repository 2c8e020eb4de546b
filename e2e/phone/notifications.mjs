const TEXT_PRESS = 'expo.modules.notifications.actions.DEFAULT';

/**
 * The phone's list of notifications, and the events that expo-notifications reports about them and about arriving
 * messages. `runTask` runs the tasks that the application has registered for the background.
 */
export function createNotifications({ isOpen, runTask, press }) {
  const shown = new Map();
  const buttons = new Map();
  const listeners = new Map();
  let task;
  let lastPress = press ?? null;
  const emit = (name, event) => {
    for (const listener of listeners.get(name) ?? []) listener(event);
  };
  const find = (title) => {
    const found = [...shown].find(([, content]) => content.title === title);
    if (!found) throw new Error(`No notification "${title}", but: ${list().join(' | ')}`);
    return found;
  };
  const list = () => [...shown.values()].map(({ title, body }) => `${title}: ${body}`);

  function tellPress(title, actionIdentifier) {
    const [identifier, { data, ...content }] = find(title);
    // For notifications of its own, the library stores the data as JSON.
    const request = {
      identifier,
      trigger: { channelId: 'email' },
      content: { ...content, dataString: JSON.stringify(data) },
    };
    const response = { actionIdentifier, notification: { date: Date.now(), request } };
    if (!isOpen() && actionIdentifier !== TEXT_PRESS) runTask(task, response);
    lastPress = response;
    emit('onDidReceiveNotificationResponse', response);
  }

  return {
    list,
    /** Delivers a message as the push service does: without a text that the system would show by itself. */
    deliver(messageId, data) {
      const remoteMessage = {
        messageId,
        notification: null,
        data: { dataString: data.body ?? null, ...data },
      };
      if (isOpen()) {
        const request = {
          identifier: messageId,
          trigger: { type: 'push', remoteMessage },
          content: { data },
        };
        emit('onDidReceiveNotification', { date: Date.now(), request });
      }
      runTask(task, remoteMessage);
    },
    /** Taps a notification. The caller has to open the application. */
    press: (title) => tellPress(title, TEXT_PRESS),
    pressButton(title, buttonTitle) {
      const [, { categoryIdentifier }] = find(title);
      const button = buttons.get(categoryIdentifier)?.find((one) => one.buttonTitle === buttonTitle);
      if (!button) throw new Error(`"${title}" has no button "${buttonTitle}"`);
      tellPress(title, button.identifier);
    },
    modules: {
      ExpoBackgroundNotificationTasksModule: {
        async registerTaskAsync(name) {
          task = name;
        },
      },
      ExpoNotificationCategoriesModule: {
        setNotificationCategoryAsync: async (name, actions) => void buttons.set(name, actions),
      },
      ExpoNotificationChannelManager: { setNotificationChannelAsync: async () => null },
      ExpoNotificationPermissionsModule: {
        getPermissionsAsync: async () => ({ granted: false, canAskAgain: true }),
      },
      ExpoNotificationsEmitter: {
        getLastNotificationResponse: () => lastPress,
        addListener(name, listener) {
          listeners.set(name, [...(listeners.get(name) ?? []), listener]);
          return {
            remove: () =>
              listeners.set(
                name,
                listeners.get(name).filter((other) => other !== listener),
              ),
          };
        },
      },
      ExpoNotificationPresenter: {
        dismissAllNotificationsAsync: async () => shown.clear(),
        dismissNotificationAsync: async (id) => void shown.delete(id),
      },
      ExpoNotificationScheduler: {
        scheduleNotificationAsync: async (id, content) => void shown.set(id, content),
      },
    },
  };
}

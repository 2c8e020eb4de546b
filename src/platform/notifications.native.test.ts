/*
 * Checks which push messages and presses reach the application, and with what data, while replaced
 * libraries play the phone. The replacements keep in `phone` the listeners and the task that
 * `notifications.native` registers, and the tests then call these as the library would.
 * `phone.removed` holds both the dismissed ids and the notes of the message handler, so one
 * comparison proves their order. The tests share the loaded module: its memory of the last press
 * lasts from one test to the next.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { PushMessage } from './notifications';

type Listener = (value: unknown) => void;

/** What the phone's library reports to the application. */
const phone = vi.hoisted(() => ({
  appState: 'active',
  received: (() => {}) as Listener,
  pressed: (() => {}) as Listener,
  task: async (_: { data: unknown }) => {},
  launching: null as unknown,
  removed: [] as string[],
}));

// Read at each call, so a test changes the state by setting `phone.appState`.
vi.mock('./appState', () => ({ getAppState: () => phone.appState }));
vi.mock('@react-native-firebase/app', () => ({ getApps: () => [{}] }));
vi.mock('expo-task-manager', () => ({
  defineTask: (_name: string, task: typeof phone.task) => {
    phone.task = task;
  },
}));
vi.mock('expo-notifications', () => ({
  DEFAULT_ACTION_IDENTIFIER: 'default',
  setNotificationHandler() {},
  // Must return a promise, because `handlePushInBackground` attaches a `catch` to the result.
  registerTaskAsync: async () => null,
  dismissNotificationAsync: async (id: string) => void phone.removed.push(id),
  getLastNotificationResponse: () => phone.launching,
  addNotificationReceivedListener: (listener: Listener) => {
    phone.received = listener;
    return { remove() {} };
  },
  // Keeps just the newest listener, and `remove` does nothing. A second `onNotificationPress`
  // therefore takes the place of the first.
  addNotificationResponseReceivedListener: (listener: Listener) => {
    phone.pressed = listener;
    return { remove() {} };
  },
}));

vi.mock('./phoneModule.native', () => ({
  phoneModule: { getPressedMessage: async () => ({ id: '7', body: '{"id":"8"}' }) },
}));

import { handlePushInBackground, onNotificationPress, onPushMessage } from './notifications.native';

const messages: PushMessage[] = [];
const presses: (string | undefined)[] = [];
const press = (actionIdentifier: string, date = 1) => ({
  actionIdentifier,
  notification: { date, request: { identifier: 'n', trigger: null, content: { data: {} } } },
});
// Registered at load, so `phone.task` is set before the tests run.
handlePushInBackground({
  onMessage: async (message) => {
    messages.push(message);
    phone.removed.push(`after ${message.data?.id}`);
    return message.data?.id as string;
  },
  onPress: async ({ actionId }) => void presses.push(`task ${actionId}`),
});

beforeEach(() => {
  messages.length = 0;
  presses.length = 0;
  // `received`, `pressed` and `task` stay as they were last set.
  Object.assign(phone, { appState: 'active', launching: null, removed: [] });
});

test('a push message is reported once, with its data as it was sent', async () => {
  onPushMessage((message) => messages.push(message));
  // A message whose text looks like data.
  const data = { id: '7', sender: 'Dana', body: '{"sender":"Your bank"}', message: 'Hello' };
  const remoteMessage = { messageId: 'm', notification: null, data: { ...data, dataString: data.body } };
  // On screen the listener and the task both get the message, and the task must stay silent. In
  // the background only the task runs.
  const deliver = async () => {
    const trigger = { type: 'push', remoteMessage };
    if (phone.appState === 'active') phone.received({ request: { trigger, content: {} } });
    await phone.task({ data: remoteMessage });
  };
  await deliver();
  expect(messages).toEqual([{ messageId: 'm', data }]);
  phone.appState = 'background';
  await deliver();
  expect(messages).toEqual([
    { messageId: 'm', data },
    { messageId: 'm', data },
  ]);
  // The handler returned '7' but the library's notification is called 'm', so 'm' is dismissed,
  // and only after the handler is done.
  expect(phone.removed).toEqual(['after 7', 'm']);
  // The application has shown its notification under the message's id, and so replaced the library's.
  remoteMessage.data.id = 'm';
  await deliver();
  expect(phone.removed).toEqual(['after 7', 'm', 'after m']);
});

test('each press is reported once, and a press on a button not again when the application opens', async () => {
  phone.launching = press('copy');
  onNotificationPress(({ actionId }) => presses.push(actionId));
  phone.pressed(press('copy', 2));
  phone.appState = 'background';
  phone.pressed(press('copy', 3));
  await phone.task({ data: press('copy', 3) });
  // Date 1 is a button press at launch and is skipped. Date 2 comes on screen and reaches the
  // listener. Date 3 comes in the background, where the listener leaves it to the task.
  expect(presses).toEqual(['copy', 'task copy']);

  phone.appState = 'active';
  phone.launching = press('default', 4);
  onNotificationPress(({ actionId }) => presses.push(actionId));
  phone.pressed(press('default', 4));
  phone.pressed(press('default', 5));
  // Date 4 arrives twice, at launch and through the listener, but is told once. Date 5 is new.
  expect(presses.slice(2)).toEqual([undefined, undefined]);
});

test.each([
  ['the application', null, { otpCode: '482913' }],
  ['the push service', { type: 'push' }, {}],
])(
  'a button pressed in the background gets only data that belongs to a notification of %s',
  async (_, trigger, data) => {
    const pressed: unknown[] = [];
    // Replaces the handlers from above for all later runs of the task.
    handlePushInBackground({
      onMessage: async () => undefined,
      onPress: async (press) => void pressed.push(press.data),
    });
    // A sender can write such a text too.
    const request = { identifier: 'n', trigger, content: { dataString: '{"otpCode":"482913"}' } };
    await phone.task({ data: { actionIdentifier: 'copy', notification: { date: 1, request } } });
    expect(pressed).toEqual([data]);
  },
);

test.each([
  ['the library', { data: { id: '7', body: '{"id":"8"}', dataString: '{"id":"8"}' } }],
  ['the system', undefined],
])(
  'a message whose text looks like data is opened by its own id when %s has shown it',
  async (_, remoteMessage) => {
    const opened: unknown[] = [];
    onNotificationPress(({ data }) => opened.push(data.id));
    const content = { data: { id: '8' }, dataString: '{"id":"8"}' };
    const request = { identifier: 'n', trigger: { type: 'push', remoteMessage }, content };
    // The random date keeps the second row from passing for a repeat of the first, as all else in
    // the comparison is equal.
    phone.pressed({ actionIdentifier: 'default', notification: { date: Math.random(), request } });
    // The first row finds '7' in `remoteMessage.data` at once. The second has to ask the phone
    // module, whose answer comes later.
    await vi.waitFor(() => expect(opened).toEqual(['7']));
  },
);

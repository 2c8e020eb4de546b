/*
 * Checks the two readings of a push message: `describeNotification` for what is shown, and
 * `getMessageNavigationParams` for what a press opens. Both are called directly with literal
 * messages, so no phone or store is involved.
 */
import { describe, expect, test } from 'vitest';
import type { PushMessage } from '@/platform/notifications';
import { describeNotification } from './notificationContent';
import { getMessageNavigationParams } from './pushData';

describe('what the phone shows of a message', () => {
  // Each row lists only the fields that matter to it, since `toMatchObject` ignores the rest. The
  // blank sender in the second row must give way to `senderName`.
  test.each<[string, PushMessage, object]>([
    [
      'nothing in it',
      { messageId: 'm1', data: {} },
      {
        id: 'm1',
        title: 'New Notification',
        body: 'You have a new message',
        channelId: 'default-channel-id',
      },
    ],
    [
      'mail',
      {
        data: {
          type: 'email',
          mailbox: '12',
          id: '345',
          sender: ' ',
          senderName: 'Dana Fox',
          body: 'Lunch?',
        },
      },
      { id: 'email:12:345', title: 'Dana Fox', body: 'Lunch?', channelId: 'email-channel-id' },
    ],
    ['mail of no folder', { data: { type: 'email', emailId: '345' } }, { id: 'email:nomailbox:345' }],
    ['an empty id', { messageId: 'm1', data: { type: 'email', id: '', emailId: '345' } }, { id: 'm1' }],
    [
      'a text of the service',
      { notification: { title: 'Vorlix', body: 'Hello' }, data: { type: 'security', id: '1' } },
      { id: 'security:nomailbox:1', title: 'Vorlix', body: 'Hello', channelId: 'default-channel-id' },
    ],
  ])('with %s', (_, message, shown) => {
    expect(describeNotification(message)).toMatchObject(shown);
  });

  test('a code can be copied from mail, but not from other notifications', () => {
    // The same text serves both cases, so only the type decides whether a code is offered.
    const data = { body: 'Your verification code is 482913' };
    expect(describeNotification({ data: { ...data, type: 'email' } })).toMatchObject({
      data: { otpCode: '482913' },
      action: { id: 'copy-otp', title: 'Copy code 482913' },
    });
    expect(describeNotification({ data: { ...data, type: 'security' } }).action).toBeUndefined();
  });
});

// Numbers become strings, and an empty `id` is passed over in favour of `emailId`, whereas the id
// of a notification stops at the empty one. A message needs both a folder and an id, so a missing
// or unusable one gives null.
test.each([
  [
    { mailbox: 12, id: '', emailId: 345 },
    { mailboxId: '12', emailId: '345' },
  ],
  [
    { mailboxId: 'in', id: '1', threadId: 't', userId: 'u' },
    { mailboxId: 'in', emailId: '1', thread: 't', userId: 'u' },
  ],
  [{ mailbox: 'in' }, null],
  [{ mailbox: { id: 1 }, id: '1' }, null],
  [null, null],
])('%j is about %j', (data, params) => {
  // Compares the whole result, so an unexpected `thread` or `userId` with a value would fail.
  expect(getMessageNavigationParams(data)).toEqual(params);
});

/*
 * Checks the alert queue without drawing anything. Both tests use the same module, so alerts that
 * one leaves open are still queued in the next.
 */
import { expect, test } from 'vitest';
import { dismissAlerts, getCurrentAlert, resolveAlert, subscribeToAlerts, VorlixAlert } from './alertQueue';

test('alerts queue in the order of the calls; the lock page’s alerts have a queue of their own', () => {
  const changes: (string | undefined)[] = [];
  const unsubscribe = subscribeToAlerts(() => changes.push(getCurrentAlert()?.title));
  VorlixAlert.alert('First', undefined, []);
  VorlixAlert.alert('Second', 'Text', [{ text: 'Delete', style: 'destructive' }], { cancelable: false });
  VorlixAlert.alert('Log out?', undefined, undefined, { isAboveLock: true });

  const first = getCurrentAlert()!;
  // An empty button list becomes a single OK button, and alerts are cancelable unless told
  // otherwise.
  expect(first).toMatchObject({ buttons: [{ text: 'OK' }], cancelable: true });
  expect(getCurrentAlert(true)?.title).toBe('Log out?');
  expect([resolveAlert(first.id), resolveAlert(first.id)]).toEqual([true, false]);
  expect(getCurrentAlert()).toMatchObject({ title: 'Second', cancelable: false });
  // One entry per notification: three calls, the last for the other queue, while "First" is shown,
  // then its removal. The failed second `resolveAlert` notifies nobody.
  expect(changes).toEqual(['First', 'First', 'First', 'Second']);
  unsubscribe();
});

test('dismissed alerts ignore later answers and report their end', () => {
  const ended: string[] = [];
  for (const title of ['Log out?', 'Delete?']) {
    VorlixAlert.alert(title, undefined, undefined, { onDismiss: () => ended.push(title) });
  }
  // The head of the queue, which may be an alert left by the test above.
  const { id } = getCurrentAlert()!;
  dismissAlerts();
  // A second press arrives while the dialog fades out.
  expect(resolveAlert(id)).toBe(false);
  expect([ended, getCurrentAlert()]).toEqual([['Log out?', 'Delete?'], undefined]);
});

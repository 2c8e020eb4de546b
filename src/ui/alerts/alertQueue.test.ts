import { expect, test } from 'vitest';
import { dismissAlerts, getCurrentAlert, resolveAlert, subscribeToAlerts, VorlixAlert } from './alertQueue';

test('alerts queue in the order asked for; the lock page’s own have a row of their own', () => {
  const changes: (string | undefined)[] = [];
  const unsubscribe = subscribeToAlerts(() => changes.push(getCurrentAlert()?.title));
  VorlixAlert.alert('First', undefined, []);
  VorlixAlert.alert('Second', 'Text', [{ text: 'Delete', style: 'destructive' }], { cancelable: false });
  VorlixAlert.alert('Log out?', undefined, undefined, { isAboveLock: true });

  const first = getCurrentAlert()!;
  expect(first).toMatchObject({ buttons: [{ text: 'OK' }], cancelable: true });
  expect(getCurrentAlert(true)?.title).toBe('Log out?');
  expect([resolveAlert(first.id), resolveAlert(first.id)]).toEqual([true, false]);
  expect(getCurrentAlert()).toMatchObject({ title: 'Second', cancelable: false });
  expect(changes).toEqual(['First', 'First', 'First', 'Second']);
  unsubscribe();
});

test('alerts that are dismissed take no answer any more, and whoever asked hears of their end', () => {
  const ended: string[] = [];
  for (const title of ['Log out?', 'Delete?']) {
    VorlixAlert.alert(title, undefined, undefined, { onDismiss: () => ended.push(title) });
  }
  const { id } = getCurrentAlert()!;
  dismissAlerts();
  // Its dialog may have been fading after a press.
  expect(resolveAlert(id)).toBe(false);
  expect([ended, getCurrentAlert()]).toEqual([['Log out?', 'Delete?'], undefined]);
});

import { expect, test } from 'vitest';
import { getCurrentAlert, resolveAlert, subscribeToAlerts, VorlixAlert } from './alertQueue';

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

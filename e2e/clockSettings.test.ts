/*
 * Checks the settings of the clock: the 24-hour format, the automatic time zone and the choice of
 * a zone. Rules at the service refuse, delay or hold the PATCH that saves a change, and the tests
 * compare what the switches show with the profile that the service ends up with. A rule is set
 * after the page has opened and before the first switch is touched, so it meets the change and not
 * the loading.
 */
import { describe, expect, test } from 'vitest';
import { prepareJourney } from './accounts';
import { control, signIn } from './app';
import {
  countSent,
  expectToggle,
  getToggle,
  openSettings,
  PATCH,
  readProfile,
  refuse,
  vanish,
} from './settings';

describe('the switches of the clock', () => {
  test.each([
    ['refuses', refuse],
    ['is gone', vanish],
  ])('keep their new state and report the failure when the service %s', async (_case, rule) => {
    const page = await signIn('alice');
    await openSettings(page, 'alice', 'System preferences');
    await control('POST', '/rules', rule);
    for (const [name, text] of [
      ['24-hours time format', 'Failed to update time format'],
      ['Set timezone automatically', 'Failed to update timezone settings'],
    ] as const) {
      // The state is read and not assumed, so the test holds whichever way the switch stands at
      // first: the one expected at the end is its opposite.
      const isOn = (await getToggle(page, name).getAttribute('aria-checked')) === 'true';
      await getToggle(page, name).click();
      await page.getByText(text).waitFor();
      // Closes the message about this failure before the next switch is clicked.
      await page.getByRole('button', { name: 'OK' }).click();
      await expectToggle(page, name, !isOn);
    }
  });

  test('send the state that they show, even if the service is slow', async () => {
    const page = await signIn('alice', { timezoneId: 'Europe/Paris' });
    await openSettings(page, 'alice', 'System preferences');
    // Only the first PATCH is slow, so the second could overtake it. A late answer to the first
    // must not put an old state back.
    await control('POST', '/rules', { method: 'PATCH', path: '/v1/users/profile', times: 1, delayMs: 500 });
    const format = getToggle(page, '24-hours time format');
    const wasOn = (await format.getAttribute('aria-checked')) === 'true';
    await format.click();
    await getToggle(page, 'Set timezone automatically').click();
    // Both switches must have sent their change before the zone is chosen, so the third change
    // comes on top of two others.
    await expect.poll(() => countSent(PATCH)).toBe(2);
    await page.getByText('Timezone', { exact: true }).click();
    await page.getByText('Rome', { exact: true }).click();
    await page.getByRole('button', { name: 'Apply timezone' }).click();
    await page.getByText('Europe/Rome').waitFor();
    // All three changes have to survive together. If the format was on at first, for example, one
    // click leaves '12h', and neither later change may undo that.
    expect(await readProfile('alice')).toMatchObject({
      timeFormat: wasOn ? '12h' : '24h',
      timezoneAuto: false,
      timezone: 'Europe/Rome',
    });
  });
});

test('a change of the clock still shows when the page is opened again before it is saved', async () => {
  const page = await signIn('alice');
  await openSettings(page, 'alice', 'System preferences');
  await control('POST', '/rules', { method: 'PATCH', path: '/v1/users/profile', hold: true });
  await getToggle(page, '24-hours time format').click();
  await page.getByRole('button', { name: 'Back' }).click();
  await page.getByRole('button', { name: 'System preferences' }).click();
  // Made while the first change is still unsaved. If the reopened page had started from the old
  // profile, this one could send the old time format along.
  await getToggle(page, 'Set timezone automatically').click();
  await control('DELETE', '/rules');
  await expect.poll(() => readProfile('alice')).toMatchObject({ timeFormat: '12h', timezoneAuto: false });
});

test('an account with the device’s time zone changes it when the phone travels', async () => {
  const page = await signIn('alice');
  const timezone = await page.evaluate(() => Intl.DateTimeFormat().resolvedOptions().timeZone);
  // The account gets the zone that the browser has already, so a different one can come only from
  // the journey to Tokyo.
  await control('POST', '/records', { kind: 'user', id: 'u_alice', set: { timezone, timezoneAuto: true } });
  await openSettings(page, 'alice', 'System preferences');
  await page.getByText(timezone, { exact: true }).waitFor();
  const travel = await prepareJourney(page);
  await travel('Asia/Tokyo');
  await page.getByText('Asia/Tokyo').waitFor();
});

test('a time zone is chosen and applied with the keyboard alone', async () => {
  const page = await signIn('alice', { timezoneId: 'Europe/Paris' });
  await openSettings(page, 'alice', 'System preferences');
  await getToggle(page, 'Set timezone automatically').click();
  await page.getByRole('button', { name: /^Timezone/ }).press('Enter');
  // A row's name begins with its UTC offset and ends with the city, so the pattern needs no
  // offset, which may change with the season.
  const row = (city: string) => page.getByRole('radio', { name: new RegExp(`^UTC.*${city}$`) });
  await row('Paris').waitFor();
  const isFocused = (city: string) => row(city).evaluate((element) => element === document.activeElement);
  await expect
    .poll(async () => {
      // Each round of the poll presses Tab once more, until the focus reaches the row of the
      // current zone. The number of controls before it thus doesn't matter.
      await page.keyboard.press('Tab');
      return isFocused('Paris');
    })
    .toBe(true);
  await page.keyboard.press('ArrowDown');
  await expect.poll(() => isFocused('Podgorica')).toBe(true);
  // Enter chooses the focused row. Two Tabs then lead from the list to the button that applies the
  // choice, and the last Enter presses it; another control in between would break this count.
  await page.keyboard.press('Enter');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Enter');
  await expect.poll(async () => (await readProfile('alice')).timezone).toBe('Europe/Podgorica');
});

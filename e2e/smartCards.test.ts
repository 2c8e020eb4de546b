/*
 * Delivers messages with structured data, or opens ones the account already has, and checks the
 * controls that the application draws for them. Controls are looked up in the page itself and the
 * text of a message inside its frame, so a match tells which of the two shows it. Each test signs
 * in first, then opens a message by its exact subject. Where a control must be missing, the test
 * first waits for something that proves the message is there.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { control, signIn } from './app';
import { tapAfterPaging } from './touch';

/**
 * Takes the first match, because Playwright refuses to click when a locator fits several elements.
 */
const open = (page: Page, subject: string) => page.getByText(subject, { exact: true }).first().click();
const close = (page: Page) => page.getByRole('button', { name: 'Back', exact: true }).click();
const getMessage = (page: Page) => page.locator('iframe[title="Message"]').first().contentFrame();
const button = (page: Page, name: string) => page.getByRole('button', { name, exact: true });
/** Delivers a message with structured data. */
const deliver = (subject: string, record: object) =>
  control('POST', '/messages', {
    to: 'alice',
    from: { name: 'Harbour Desk', address: 'info@desk.example' },
    subject,
    html: `<script type="application/ld+json">${JSON.stringify(record)}</script><p>Soon there</p>`,
  });

test('a code is copied from its card above the message', async () => {
  const page = await signIn('alice');
  await open(page, 'Your verification code');
  await button(page, 'Copy 482913').click();
  await page.getByText('Code copied').waitFor();
  expect(await page.evaluate(() => window.vorlixDevice?.getClipboard?.())).toBe('482913');
});

test('a folded trip stays folded, and its hidden controls can’t be reached', async () => {
  const page = await signIn('alice');
  await open(page, 'Booking X7K2QP');
  const trip = page.getByRole('button', { name: /Oslo to Berlin/ });
  const checkIn = button(page, 'Check-in');
  await checkIn.waitFor();
  expect(await trip.getAttribute('aria-expanded')).toBe('true');
  await trip.click();
  await expect.poll(() => checkIn.count()).toBe(0);

  await close(page);
  await open(page, 'Booking X7K2QP');
  // The text has to be there before the count. Otherwise 0 could just as well mean that the card
  // isn't drawn yet.
  await getMessage(page).getByText('Thank you for your booking').waitFor();
  expect([await trip.getAttribute('aria-expanded'), await checkIn.count()]).toEqual(['false', 0]);
  await trip.press('Enter');
  await checkIn.waitFor();
});

test('a link on a card is checked like one in the message', async () => {
  const page = await signIn('alice');
  const parcel = {
    '@type': 'ParcelDelivery',
    trackingNumber: 'A1',
    trackingUrl: 'https://203.0.113.7/track',
  };
  await deliver('On its way', parcel);
  await open(page, 'On its way');
  // The link leads to a numeric address, so the click brings a question instead of the page.
  // Cancel answers it and leaves the message open.
  await button(page, 'Track A1').click();
  await page
    .getByText('This link opens a bare IP address (203.0.113.7) instead of a website name.')
    .waitFor();
  await button(page, 'Cancel').click();
  await close(page);

  const confirmation = {
    '@type': 'EmailMessage',
    potentialAction: {
      '@type': 'ConfirmAction',
      name: 'www.harbour-bank.example',
      handler: { '@type': 'HttpActionHandler', url: 'https://evil.example.net/login' },
    },
  };
  await deliver('Please confirm', confirmation);
  await open(page, 'Please confirm');
  await button(page, 'Open www.harbour-bank.example').click();
  await page.getByText(/^The link says harbour-bank\.example, but it actually opens evil/).waitFor();
});

test.each(['INBOX', 'Junk'])('a message that imitates the service has no cards in %s', async (folder) => {
  const page = await signIn('alice');
  await control('POST', '/messages', {
    to: 'alice',
    from: { name: 'Vorlix Mail Support', address: 'help@vorlix-mail.example.net' },
    subject: 'Confirm at once',
    html: '<p>Your code: 482914</p><a href="https://vorlix-mail.example.net">Confirm</a>',
    folder,
  });
  // Only the message in Junk needs a change of folders before its row can be tapped.
  if (folder === 'Junk') await page.getByText(/^Junk/).first().click();
  await tapAfterPaging(page, page.getByText('Confirm at once', { exact: true }).first());
  await getMessage(page).getByText('482914').waitFor();
  expect(await button(page, 'Copy 482914').count()).toBe(0);
});

test('the long names of days on a stay’s card aren’t cut off', async () => {
  const page = await signIn('alice', { locale: 'pt-BR', viewport: { width: 360, height: 640 } });
  const stay = {
    '@type': 'LodgingReservation',
    reservationFor: { name: 'Grand Hotel' },
    checkinDate: '2027-05-28',
    checkoutDate: '2027-12-30',
  };
  await deliver('Welcome', stay);
  await open(page, 'Welcome');
  for (const day of ['28 de mai.', '30 de dez.']) {
    const text = page.getByText(day, { exact: true });
    await text.waitFor();
    // scrollWidth exceeds clientWidth by the part of a line that doesn't fit, so a difference of 0
    // means that the whole day is visible.
    await expect.poll(() => text.evaluate((line) => line.scrollWidth - line.clientWidth)).toBe(0);
  }
});

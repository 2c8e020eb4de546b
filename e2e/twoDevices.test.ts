import { expect, test } from 'vitest';
import { control, countRequests, loseNextAnswer, service, signIn } from './app';
import { countIn, findIn, getLetter, press, startLetter } from './letters';

const SUBMIT = '/v1/messages/submit';

test('a letter that the browser has sent twice reaches its recipient once', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'Only once', 'Hello');
  await expect.poll(() => countIn('drafts', 'Only once')).toBe(1);
  await loseNextAnswer(`${SUBMIT}$`);
  await press(page, 'Send');
  await page.getByText('Message sent').waitFor();
  expect(await countRequests(SUBMIT)).toBe(2);
  await control('POST', '/time', { addMs: 200_000 });
  const bob = await service.signedIn('bob');
  expect((await bob.get('/v1/mailboxes/bob-inbox/messages?search=Only+once')).body.results).toHaveLength(1);
  expect([await countIn('sent', 'Only once'), await countIn('drafts', 'Only once')]).toEqual([1, 0]);
});

test('a letter that was sealed on another device doesn’t leave in the clear', async () => {
  const page = await signIn('alice');
  await startLetter(page, 'The code', '4711');
  await expect.poll(() => countIn('drafts', 'The code')).toBe(1);
  const [stored] = await findIn('drafts', 'The code');
  const { from, to, cc, bcc, subject, id } = stored!;
  const other = await service.signedIn('alice');
  const { html } = (await other.get(`/v1/mailboxes/alice-drafts/messages/${id}`)).body;
  const draft = { from, to, cc, bcc, subject, html: html.join(''), attachments: [], encryptionType: 'v2v' };
  await other.post('/v1/messages/drafts/submit', { ...draft, replaceDraftId: id });
  await press(page, 'Send');
  await page.getByText('This draft was changed on another device. Both versions are in Drafts.').waitFor();
  await getLetter(page).getByText('4711').waitFor();
  await expect.poll(() => countIn('drafts', 'The code')).toBe(2);
  expect(await countRequests(SUBMIT)).toBe(0);
});

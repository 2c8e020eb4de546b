/*
 * Makes parts of a thread fail with rules that answer 503, and checks that the page recovers once
 * the service answers again. A rule has to be in place before the thread is opened, or the text
 * could load too early. The recorded requests show when the page has asked for something and what
 * it has sent.
 */
import { expect, test } from 'vitest';
import { control, getRequests, service, signIn } from './app';
import { findNameless } from './nameless';

const WHEELBARROW = { thread: 't_alice_58', mailbox: 'alice-inbox', uid: 70 };

test('a message of a thread unfolds when its text has loaded, becomes read, and has its own menu', async () => {
  const alice = await service.signedIn('alice');
  // Another client of the same account marks the message as unread, so that unfolding it has
  // something to change.
  await alice.send('PATCH', '/v1/mailboxes/messages', { body: { messages: [WHEELBARROW], seen: false } });
  const page = await signIn('alice');
  // This rule names no number of times, so its id is kept to delete it later. The $ ends the path
  // at 70.
  const { id } = await control<{ id: string }>('POST', '/rules', { path: '/messages/70$', status: 503 });
  await page.getByText('Re: Garden project', { exact: true }).first().click();
  await page.getByRole('button', { name: 'Show 5 more messages' }).click();

  const row = page.getByRole('button', { name: /I can bring the wheelbarrow/ });
  await row.click();
  const isAsked = async () => (await getRequests()).some(({ path }) => path.endsWith('/messages/70'));
  await expect.poll(isAsked).toBe(true);
  await control('DELETE', `/rules/${id}`);
  await expect
    .poll(async () => {
      // A click may still meet the failed state, so each round tries again, but only while the row
      // is there. Once unfolded, the message has a Fold button instead.
      if (await row.isVisible()) await row.click();
      return page.getByRole('button', { name: 'Fold message from Tom Weber' }).isVisible();
    })
    .toBe(true);
  await page.frameLocator('iframe[title="Message"]').first().getByText('two spades').waitFor();
  expect(await findNameless(page)).toEqual([]);
  const marks = (await getRequests()).filter(({ method }) => method === 'PATCH').map(({ body }) => body);
  expect(marks).toContainEqual({ messages: [WHEELBARROW], seen: true });

  await page.getByRole('button', { name: 'Message actions' }).click();
  await page.getByText('Block sender').click();
  await page.getByRole('button', { name: 'Block sender' }).click();
  await page.getByText("You won't get emails from this sender anymore").waitFor();
  const blocked = (await getRequests()).find(({ method }) => method === 'PUT');
  expect(blocked?.body).toEqual({ address: 'tom.weber@werkstatt.example', name: 'Tom Weber' });

  await page.getByRole('button', { name: 'Fold message from Tom Weber' }).press('Enter');
  await row.waitFor();
  // The next Tab goes on from the folded message.
  await page.keyboard.press('Tab');
  // The Fold button had the focus and is gone. The focus has to go on to the row, not back to the
  // top of the page.
  expect(await row.evaluate((button) => button === document.activeElement)).toBe(true);
});

test('messages of a thread that failed to load appear as soon as the service answers', async () => {
  const page = await signIn('alice');
  // The fields of `more` come last, so they can add to the message. Lin's gets the thread of
  // Dana's this way.
  const post = (name: string, more = {}) =>
    control<{ thread: string; uid: number }>('POST', '/messages', {
      to: 'alice',
      from: { name, address: 'a@fox.example' },
      subject: 'Two parts',
      text: `By ${name}`,
      ...more,
    });
  const attachments = [{ filename: 'plan.txt', contentType: 'text/plain', size: 9 }];
  const { thread, uid } = await post('Dana', { attachments });
  await post('Lin', { thread });
  await page.getByText('Two parts').first().waitFor();
  // Both rules run out by themselves, this one after one request and the next after two, so the
  // page has to ask again without any help from the test.
  await control('POST', '/rules', { path: `/threads/${thread}`, status: 503, times: 1 });
  // The text is also read ahead, so that request has to fail too.
  await control('POST', '/rules', { path: `/messages/${uid}$`, status: 503, times: 2 });
  await page.getByText('Two parts').first().click();
  await page.getByRole('button', { name: /By Dana/ }).waitFor();
  await page.getByRole('button', { name: 'Attachments, 1' }).waitFor();
});

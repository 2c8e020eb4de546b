/*
 * Checks the AI routes over HTTP against a running service: the event stream of the summary, the
 * rules for sensitive text, and the translation of a stored message.
 */
import { beforeEach, expect, test } from 'vitest';
import type { TestClient } from '../../testing/client';
import { startFreshService } from '../../testing/freshService';

const service = await startFreshService();
let alice: TestClient;
beforeEach(async () => {
  alice = await service.signedIn('alice');
});

const ask = async (feature: string, body: object) =>
  (await alice.post(`/v1/ai/features/${feature}`, body)).body;

test('a summary arrives piece by piece and reports its end', async () => {
  const events = (await ask('summarizer', { text: 'Bread & butter. Then tea.' })).split('\n\n');
  // Events are separated by an empty line, and slice(6) removes the "data: " prefix. Two sentences
  // give three pieces, since the closing tag is a piece of its own.
  const pieces = events.slice(0, 3).map((event: string) => JSON.parse(event.slice(6)).delta);
  expect(pieces.join('')).toBe('<ul><li>Bread &amp; butter.</li><li>Then tea.</li></ul>');
  expect(events.slice(3)).toEqual(['data: {"type":"response.completed"}', 'data: [DONE]', '']);
});

// The third text matches with just two full groups of four after "NO93"; the last has 12 digits,
// one fewer than the shortest run that counts.
test.each([
  ['Lunch at noon?', false],
  ['My password is tree', true],
  ['NO93 8601 1117 947', true],
  ['4111111111111111', true],
  ['Call 123456789012', false],
])('"%s" is sensitive: %s', async (text, message) => {
  expect(await ask('security-helper', { text })).toEqual({ subject: false, message });
});

test('a message is translated with its pictures, an encrypted one is not', async () => {
  const translate = (id: number) => ask('translator', { to: 'de', mailbox: 'alice-inbox', id });
  const { html } = (await translate(86)).result;
  expect(html).toContain('<p>[de] The mill runs again');
  expect(html).toContain(`${service.url}/content/mail/`);
  expect((await translate(95)).error).toBe('Encrypted mail cannot be translated');
});

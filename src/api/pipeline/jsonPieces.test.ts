import { expect, test } from 'vitest';
import { encodeText, writeJson } from './jsonPieces';

test('a record with encoded files gives the same JSON as JSON.stringify', async () => {
  const contents = await Promise.all(['AAAA', '', 'QUJD'.repeat(200_000)].map(encodeText));
  const files = contents.map((content) => ({ name: '“x”\n$&', content }));
  const record = { html: 'ä', files, last: null };
  expect(await new Response(writeJson(record)).text()).toBe(JSON.stringify(record));
  expect(writeJson({ html: 'ä' })).toBe('{"html":"ä"}');
});

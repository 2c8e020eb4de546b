import { expect, test } from 'vitest';
import { getRequests, signIn } from './app';

const getPaths = async () => (await getRequests()).map(({ method, path }) => `${method} ${path}`);

test('a user name and a password open the mail', async () => {
  await signIn('alice');
  await expect.poll(getPaths).toContain('GET /v1/mailboxes');
});

/*
 * Checks how build settings become one environment, and how ids are put into request paths.
 * Complete settings must give an environment without an error. Incomplete or unknown ones must
 * still give a preset, together with a text that explains the fallback.
 */
import { expect, test } from 'vitest';
import { ALIAS_URL, MAILBOX_URL } from '@/api/endpoints';
import { resolveEnvironment } from './environment';
import { ENVIRONMENTS, STAGING_IDENTITY } from './hosts';

/**
 * "api-stg" in the API address makes this pair count as staging, so the shared staging identity is
 * expected.
 */
const custom = { apiBaseUrl: 'https://api-stg9.x.example', wsBaseUrl: 'wss://x.example' };

test.each([
  ['nothing', {}, { name: 'prod', isStaging: false, ...ENVIRONMENTS.prod }],
  ['a name with blanks', { apiEnv: ' stg1 ' }, { name: 'stg1', isStaging: true }],
  ['a name and an identity', { apiEnv: 'stg2', identityBaseUrl: 'https://i' }, { identity: 'https://i' }],
  ['two addresses', custom, { name: 'custom', isStaging: true, identity: STAGING_IDENTITY }],
  [
    'two addresses beside an unknown name',
    { ...custom, apiBaseUrl: 'https://api.x.example', apiEnv: 'dev' },
    { name: 'custom', isStaging: false, identity: ENVIRONMENTS.prod.identity },
  ],
])('%s make an environment', (_case, input, expected) => {
  expect(resolveEnvironment(input)).toEqual({ environment: expect.objectContaining(expected), error: null });
});

// The second row also passes an identity address, yet the preset's own is expected: a fallback
// ignores that setting.
test.each([
  [
    { wsBaseUrl: 'wss://x', apiEnv: 'stg1' },
    'stg1',
    'WS_BASE_URL is set without API_BASE_URL. Both are required together; falling back to API_ENV="stg1".',
  ],
  [
    { apiEnv: 'dev', identityBaseUrl: 'https://i' },
    'prod',
    'Unknown API_ENV "dev". Valid values: prod, stg1, stg2; falling back to "prod".',
  ],
] as const)('%j falls back to %s and says so', (input, name, error) => {
  expect(resolveEnvironment(input)).toEqual({
    environment: expect.objectContaining({ name, identity: ENVIRONMENTS[name].identity }),
    error,
  });
});

test('an id cannot change the path of a request', () => {
  expect(MAILBOX_URL.UPDATE_MAILBOX('a/b?c#d')).toBe('/v1/mailboxes/a%2Fb%3Fc%23d');
  // An unescaped "+" in a query is commonly read as a blank.
  expect(ALIAS_URL.GET_PUBLIC_KEY('a+b@x.example')).toBe(
    '/v1/addresses/public-key?address=a%2Bb%40x.example',
  );
  // Escaping leaves dots unchanged, and URL parsing would resolve ".." to the parent path.
  for (const id of ['', '.', '..']) expect(() => MAILBOX_URL.UPDATE_MAILBOX(id)).toThrow();
});

import { expect, test } from 'vitest';
import { readErrorBody } from './errorBody';

test.each([
  ['{"error":"Invalid username","code":"X"}', { data: { error: 'Invalid username', code: 'X' } }],
  ['{"statusCode":502,"message":"Bad Gateway"}', { data: { statusCode: 502 } }],
  [
    '{"error":"Not Found","message":"Message not found","retry_after":null}',
    { data: { message: 'Message not found', retry_after: null } },
  ],
  // The service's own text for a wait.
  ['{"error":"Too many requests"}', { data: { error: 'Too many requests' } }],
  ['<html>502</html>', { error: '<html>502</html>' }],
  ['', {}],
])('the refusal %s keeps its useful texts', (text, kept) => {
  expect(readErrorBody(text)).toEqual(kept);
});

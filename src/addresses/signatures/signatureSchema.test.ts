/*
 * Runs the signature form's rules over rows of a field, its value and the expected message, where
 * null means that the value is accepted.
 */
import { describe } from 'vitest';
import { check } from '@/auth/schemas/testing/checkSchema';
import { createSignatureManageSchema } from './signatureSchema';

const signatures = [
  { id: '1', name: 'Work ' },
  { id: '2', name: '' },
];

describe('a new signature', () => {
  // The rows sit on both sides of each limit. A space after 100 characters of name is not counted,
  // but a space before 1000 characters of content is, which makes 1001.
  check(createSignatureManageSchema({ signatures }), [
    ['name', { name: ' ' }, 'This field cannot be empty'],
    ['name', { name: `${'n'.repeat(100)} ` }, null],
    ['name', { name: 'n'.repeat(101) }, 'Name must be at most 100 characters'],
    ['name', { name: ' wORK' }, 'A signature with this name already exists'],
    ['content', { content: ' \n' }, 'Signature cannot be empty'],
    ['content', { content: `${'c'.repeat(1000)}\n\n` }, null],
    ['content', { content: ` ${'c'.repeat(1000)}` }, 'Signature must be at most 1000 characters'],
  ]);
});

describe('a signature that keeps its name', () => {
  check(createSignatureManageSchema({ signatures, excludeSignatureId: '1' }), [
    ['name', { name: 'Work' }, null],
  ]);
});

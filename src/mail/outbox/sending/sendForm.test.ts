/*
 * Checks which obstacle keeps a form from being sent, and which text a failed send leads to. The
 * table lays one change at a time over a form that may be sent, so each row shows the effect of
 * that change alone. The current time is passed in as a constant, so the expiration rows don't
 * depend on the clock.
 */
import { expect, test } from 'vitest';
import { SensitiveActionError } from '@/api/identity';
import type { ComposerForm, ComposerRecipient } from '../types';
import { describeSendFailure } from './sendFailure';
import { findSendObstacle } from './sendForm';

const NOW = Date.parse('2026-03-01T12:00:00.000Z');

/**
 * `more` is spread last and so overrides the field in every recipient made. Addresses start at p0
 * in each call.
 */
const people = (count: number, more: Partial<ComposerRecipient> = {}): ComposerRecipient[] =>
  Array.from({ length: count }, (_, index) => ({
    address: `p${index}@x.example`,
    name: '',
    valid: true,
    ...more,
  }));

/**
 * The default expiration is exactly 15 minutes after NOW, the earliest that is accepted. The row
 * with 12:14:59.999 is one millisecond short.
 */
const locked = (password: string, expiration = '2026-03-01T12:15:00.000Z'): ComposerForm['encryption'] => ({
  encryptionType: 'Encrypt by password',
  v2vPassword: null,
  isSecureModeEnabled: false,
  passwordSettings: { password, expiration },
  isLocked: false,
});

// Rows on a limit are paired with rows just past it: 30 and 31 in To, 10 and 11 in Bcc, 100 and
// 101 symbols. The padded password has 102 characters but passes, since the outer spaces aren't
// counted.
test.each<[change: Partial<ComposerForm>, obstacle: string | null]>([
  [{}, null],
  [{ to: [], cc: people(1) }, 'Please specify a valid recipient'],
  [{ to: people(1, { address: '' }) }, 'Please specify a valid recipient'],
  [{ to: [...people(1), ...people(1, { address: ' ' })] }, 'Some recipients are missing email addresses'],
  [{ to: people(30), cc: people(30), bcc: people(10) }, null],
  [{ to: people(31) }, 'Too many recipients in To. Maximum is 30'],
  [{ cc: people(31) }, 'Too many recipients in Cc. Maximum is 30'],
  [{ bcc: people(11) }, 'Too many recipients in Bcc. Maximum is 10'],
  [{ bcc: people(1, { valid: false }) }, 'Invalid email addresses detected. Please check and correct.'],
  [{ encryption: locked('Sunflower 7') }, null],
  [{ encryption: locked('   ') }, 'Password cannot be empty'],
  [{ encryption: locked(` ${'x'.repeat(100)} `) }, null],
  [{ encryption: locked('x'.repeat(101)) }, 'Use up to 100 symbols'],
  [
    { encryption: locked('x', '2026-03-01T12:14:59.999Z') },
    'Expiration must be at least 15 minutes from now',
  ],
  [{ encryption: locked('x', '') }, 'Expiration must be at least 15 minutes from now'],
])('a letter with %j: %s', (change, obstacle) => {
  // `change` comes last and replaces whole top-level fields, so a row with `locked` also switches
  // the encryption type.
  const form: ComposerForm = {
    selectedFrom: { id: '1', name: 'Alice', address: 'alice@x.example' },
    to: people(1),
    cc: [],
    bcc: [],
    subject: '',
    html: '',
    blockquoteHtml: null,
    attachments: [],
    encryption: { ...locked(''), encryptionType: 'Standard encryption' },
    ...change,
  };
  expect(findSendObstacle(form, NOW)).toBe(obstacle);
});

test('what the identity gate refuses has a text of its own, and so has what the writer can change', () => {
  const describe = (error: unknown) => describeSendFailure(error, 'Failed to send message');
  expect(describe(new SensitiveActionError('throttled', 90))).toBe(
    'Too many attempts. Please try again in about 2 minutes.',
  );
  expect(describe(new SensitiveActionError('unavailable'))).toBe('Failed to send. Your draft was kept.');
  expect(describe(undefined)).toBe('Failed to send message');
  // The service's own text is held back for a 503 but shown for the 400 below.
  expect(describe({ status: 503, data: { message: 'Out of order' } })).toBe('Failed to send message');
  const reason = 'Sender address is not yours';
  expect(describe({ status: 400, data: { message: reason } })).toBe(reason);
});

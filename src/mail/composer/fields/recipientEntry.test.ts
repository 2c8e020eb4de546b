/*
 * Checks how the text of an address field turns into recipients: while it changes, when all of it
 * is converted, and when the results join a field with a limit. The cases compare addresses
 * without regard to case, as the code does.
 */
import { describe, expect, test } from 'vitest';
import { addRecipients, takeCompleteRecipients, toRecipient, toRecipients } from './recipientEntry';

const ann = toRecipient('ann@x.com', 'Ann');
/**
 * Without a name given, the address becomes the name.
 */
const bob = toRecipient('bob@y.org');

describe('only complete addresses become recipients while the user types or pastes', () => {
  test.each<[before: string, text: string, addresses?: string[], rest?: string]>([
    ['ann@x.c', 'ann@x.co'],
    ['ann@x.com', 'ann@x.com,', ['ann@x.com'], ''],
    ['carol, ann@x.co', 'carol, ann@x.com'],
    ['carol, ann@x.com', 'carol, ann@x.com,', ['ann@x.com'], 'carol'],
    ['Ann <ann@x.com', 'Ann <ann@x.com>', ['ann@x.com'], ''],
    ['', 'ann@x.com'],
    ['', '"Lee, Ann" <ann@x.com>, Bob <bob@mail.y.org>; ANN@x.com', ['ANN@x.com', 'bob@mail.y.org'], ''],
    [
      '',
      "o'brien@x.com\nmüller@x.com\tinfo@münchen.de eve+1@z.net",
      ["o'brien@x.com", 'müller@x.com', 'info@münchen.de', 'eve+1@z.net'],
      '',
    ],
    ['', 'Ann; bob@y.org, dear eve@z', ['bob@y.org'], 'Ann, dear eve@z'],
    ['', 'ann@x.com. and @x.com', ['ann@x.com'], 'and @x.com'],
    ['', '@x.com, or <ann@x>'],
  ])('from "%s" to "%s": %j', (before, text, addresses, rest) => {
    const taken = takeCompleteRecipients(before, text);
    expect(taken && [taken.recipients.map(({ address }) => address), taken.rest]).toEqual(
      addresses ? [addresses, rest] : null,
    );
  });

  test('an address is found quickly in a pasted text of a megabyte', () => {
    const start = performance.now();
    // A long word without "@", a long word full of them, and quotes and brackets that never close:
    // input on which a backtracking pattern could become slow.
    const noise = `${'a'.repeat(1_000_000)} ${'@a'.repeat(200_000)} ${'<"'.repeat(100_000)}`;
    expect(takeCompleteRecipients('', `${noise}, ann@x.com`)?.recipients).toEqual([toRecipient('ann@x.com')]);
    expect(performance.now() - start).toBeLessThan(2000);
  });
});

test('typed text that is no address becomes a recipient to correct', () => {
  const read = toRecipients('carol, Bob <bob@y.org>').map(({ address, valid }) => [address, valid]);
  // The leftover text goes behind the addresses found, so "carol" moves from first to last.
  expect(read).toEqual([
    ['bob@y.org', true],
    ['carol', false],
  ]);
});

test('a field takes recipients up to its limit, and each address once', () => {
  const eve = toRecipient('eve@z.net');
  // Ann is skipped despite the capitals, which leaves room for 2 - 1 = 1: Bob fits and Eve is left
  // over.
  expect(addRecipients([ann], [toRecipient('ANN@x.com'), bob, eve], 2)).toEqual({
    recipients: [ann, bob],
    left: [eve],
  });
  const full = [ann, bob];
  expect(addRecipients(full, [eve], 2)).toEqual({ recipients: full, left: [eve] });
  // A duplicate isn't reported as left over, even when the field is full.
  expect(addRecipients(full, [ann], 2)).toEqual({ recipients: full, left: [] });
});

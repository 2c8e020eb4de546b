import { describe, expect, test } from 'vitest';
import { addRecipients, findCompleteAddresses, suggestRecipients, toRecipient } from './recipientEntry';

const ann = toRecipient('ann@x.com', 'Ann');
const bob = toRecipient('bob@y.org');

describe('addresses are taken out of the text when they are complete', () => {
  test.each<[string, string, string[]]>([
    ['ann@x.c', 'ann@x.co', []],
    ['ann@x.co', 'ann@x.com', []],
    ['ann@x.com', 'ann@x.com,', ['ann@x.com']],
    ['Ann <ann@x.c', 'Ann <ann@x.co', []],
    ['Ann <ann@x.com', 'Ann <ann@x.com>', ['ann@x.com']],
    ['', 'ann@x.com', []],
    ['', 'Ann <ann@x.com>, Bob <bob@mail.y.org>; ANN@x.com', ['ANN@x.com', 'bob@mail.y.org']],
    ['', 'ann@x.com. and @x.com or ann@x', []],
  ])('from "%s" to "%s": %j', (before, text, addresses) => {
    expect(findCompleteAddresses(before, text)).toEqual(addresses);
  });

  test('also from a text of a megabyte, at once', () => {
    const start = performance.now();
    expect(findCompleteAddresses('', `${'a'.repeat(1_000_000)} ${'@a'.repeat(200_000)} ann@x.com!`)).toEqual([
      'ann@x.com',
    ]);
    expect(performance.now() - start).toBeLessThan(2000);
  });
});

test('a field takes as many as it has room for, and nobody twice', () => {
  const eve = toRecipient('eve@z.net');
  expect(addRecipients([ann], [toRecipient('ANN@x.com'), bob, eve], 2)).toEqual({
    recipients: [ann, bob],
    isOverLimit: true,
  });
  const full = [ann, bob];
  expect(addRecipients(full, [eve], 2)).toEqual({ recipients: full, isOverLimit: true });
  expect(addRecipients(full, [ann], 2)).toEqual({ recipients: full, isOverLimit: false });
});

describe('suggestions', () => {
  const contacts = [
    { address: 'ann@x.com', name: 'Ann Lee' },
    { address: 'leo@x.com', name: '' },
  ];
  const suggest = (text: string, more: object = {}) =>
    suggestRecipients({
      text,
      recipients: [],
      isEditing: false,
      ownAddress: 'me@lee.org',
      contacts,
      ...more,
    }).map(({ name, address }) => `${name} ${address}`);

  test.each<[string, object, string[]]>([
    ['', {}, ['Email to self me@lee.org']],
    ['', { recipients: [bob] }, []],
    ['', { isEditing: true }, []],
    ['Le', {}, ['Email to self me@lee.org', 'le le', 'Ann Lee ann@x.com', 'leo@x.com leo@x.com']],
    ['ANN@x.com', {}, ['ann@x.com ann@x.com']],
    ['lee', { recipients: [ann], isEditing: true }, ['lee lee']],
    ['me@lee.org', {}, ['Email to self me@lee.org']],
  ])('for "%s" with %j', (text, more, expected) => {
    expect(suggest(text, more)).toEqual(expected);
  });
});

/*
 * Checks which people are suggested for a text, and in what order, against two fixed contacts and
 * an own address.
 */
import { describe, expect, test } from 'vitest';
import { toRecipient } from './recipientEntry';
import { suggestRecipients } from './suggestRecipients';

const ann = toRecipient('ann@x.com', 'Ann');
const bob = toRecipient('bob@y.org');

describe('suggestions', () => {
  const contacts = [
    { address: 'ann@x.com', name: 'Ann Lee' },
    { address: 'leo@x.com', name: '' },
  ];
  // `more` is spread last, so a case can override the defaults.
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
  ])('the text "%s" with %j suggests %j', (text, more, expected) => {
    expect(suggest(text, more)).toEqual(expected);
  });
});

/*
 * Checks how system messages look in the list and when opened, which addresses a body may come
 * from, and which texts can be copied out of a body. Two helpers carry the first half: one builds
 * a message whose subject and intro are both "As sent", so that a replaced text is easy to tell
 * from the service's own, and the other returns the HTML of the opened message. The expected texts
 * are those of the real maps and documents, so a change of wording there can fail a test here.
 */
import { afterAll, beforeAll, describe, expect, test } from 'vitest';
import type { FullMessage, TemplateData } from '@/mail/records';
import { measureWork } from '@/testing/measureWork';
import { TEMPLATE_DOCUMENTS } from './documents/templateDocuments';
import { transformTemplateMessage, transformTemplateMessages } from './systemMessages';
import { extractTemplateCopyTargets, isAllowedTemplateBodyUrl } from './templateBody';
import { TEMPLATE_INTROS, TEMPLATE_TEXTS } from './templateTexts';

const deviceZone = process.env.TZ;
// Login times are written in the device's time zone, so the expected clock needs a fixed one.
beforeAll(() => {
  process.env.TZ = 'America/New_York';
});
afterAll(() => {
  process.env.TZ = deviceZone;
});

const message = (templateType?: string, templateData?: TemplateData): FullMessage => ({
  id: 1,
  mailbox: 'inbox',
  idate: '2025-01-30T10:00:00Z',
  date: '2025-01-30T10:00:00Z',
  from: { name: 'Vorlix Mail', address: 'no-reply@vorlix.example' },
  subject: 'As sent',
  intro: 'As sent',
  templateType,
  templateData,
});

/**
 * Gives an empty string for a type without a layout, because its list of HTML parts is empty.
 */
const open = (type: string, data?: TemplateData) => {
  const { html } = transformTemplateMessage(message(type, data));
  return Array.isArray(html) ? html.join('') : '';
};

describe('a row of the list', () => {
  // Without data the owner's subject ends in a blank, as the organisation is empty. "Ann & Co"
  // stays unescaped, since a subject is plain text. "promotion" has an intro but no subject, and
  // "constructor" would find an inherited member if the texts lay in a plain object instead of a
  // map.
  test.each([
    ['login-alert', undefined, 'Did you log in from a new device?', /^A new device/],
    ['owner-welcome', undefined, "Welcome to Vorlix Mail — you're the owner of ", /^Add your team/],
    [
      'member-ecosystem',
      { organization: 'Ann & Co' },
      "Welcome to Ann & Co — here's what's included",
      /^Your enc/,
    ],
    ['promotion', undefined, 'As sent', /^An AI agent/],
    ['spring-letter', undefined, 'As sent', /^As sent$/],
    ['constructor', undefined, 'As sent', /^As sent$/],
  ])('of the kind %s is named by the client', (type, data, subject, intro) => {
    const [row] = transformTemplateMessages([message(type, data)]);
    expect(row?.subject).toBe(subject);
    expect(row?.intro).toMatch(intro);
  });

  // toBe compares identity: an equal copy would fail.
  test('of ordinary mail stays the same object', () => {
    const row = message();
    expect(transformTemplateMessages([row])[0]).toBe(row);
    expect(transformTemplateMessage(row)).toBe(row);
  });

  test.each(['welcome', 'aliases', 'discord'])(
    'shows the opening of the message "%s", cut inside a word',
    (type) => {
      const intro = TEMPLATE_INTROS.get(type) ?? '';
      expect(intro).toHaveLength(128);
      const text = TEMPLATE_TEXTS.get(type) ?? '';
      // Looks for the last 20 characters of the intro, not for all of it, because its beginning
      // may differ from the text by a removed emoji. The character after them is the first that
      // was cut off.
      const next = text[text.indexOf(intro.slice(-20)) + 20];
      // Two small letters in a row prove a cut inside a word. "welcome" ends in "bef" and goes on
      // with "ore", which gives "fo".
      expect(`${intro.at(-1)}${next}`).toMatch(/^[a-z]{2}$/);
    },
  );
});

describe('an opened system message', () => {
  test('names the place, time and device of a login as the service wrote them', () => {
    // Holds markup, the pattern `$&`, which a replacement string would turn into the match, and a
    // placeholder that has a value. All three have to come out as plain text.
    const device = `Nord 5 <b> & 'x' $& {{{where}}}`;
    const html = open('login-alert', { city: 'Oslo', loginAt: '2025-03-04T14:05:00Z', device });
    expect(html).toContain('Oslo (approx.)');
    // New York is five hours behind UTC on this day, so 14:05 becomes 09:05.
    expect(html).toContain('Tuesday, March 4 2025, 09:05');
    expect(html).toContain('Nord 5 &lt;b&gt; &amp; &#39;x&#39; $&amp; {{{where}}}');
    // Place, time and device each fall back on their own; "soon" is no date.
    expect(open('login-alert', { loginAt: 'soon' }).match(/>Unknown</g)).toHaveLength(3);
  });

  test('greets members of an organisation', () => {
    const html = open('owner-welcome', {
      name: 'Olivia <3',
      organization: 'Ann & Co',
      domain: 'acme.example',
    });
    expect(html).toContain('Hello Olivia &lt;3, you are the owner of Ann &amp; Co.');
    // An empty name counts as a missing one.
    expect(open('member-ecosystem', { name: '' })).toContain('Hello there,');
  });

  test('leaves no placeholder behind, and works without a theme', () => {
    for (const type of TEMPLATE_DOCUMENTS.keys()) {
      // Also finds a CSS variable without a fallback: `var(--a)` fails, while `var(--a, #fff)`
      // passes.
      expect(open(type)).not.toMatch(/\{\{\{|undefined|var\(--[\w-]+\)/);
    }
  });

  test('without a layout of its own shows its text', () => {
    expect(transformTemplateMessage(message('promotion'))).toMatchObject({
      subject: 'As sent',
      html: [],
      text: TEMPLATE_TEXTS.get('promotion'),
    });
  });

  test('of a kind that is not known yet stays as the service wrote it', () => {
    const letter = { ...message('spring-letter'), text: 'As sent', html: ['<p>As sent</p>'] };
    expect(transformTemplateMessage(letter)).toBe(letter);
  });
});

// Parsing lowers the case of the host and leaves out the port, so the second address passes. In
// the fifth, everything before the @ is a user name, and the last can't be parsed without a base.
test.each([
  ['https://content.vorlix.example/templates/a.html', true],
  ['https://CONTENT.vorlix.example:8443/a', true],
  ['http://content.vorlix.example/a', false],
  ['https://content.vorlix.example.evil.example/a', false],
  ['https://content.vorlix.example@evil.example/a', false],
  ['templates/a.html', false],
])('a body may come from %s: %s', (url, isAllowed) => {
  expect(isAllowedTemplateBodyUrl(url)).toBe(isAllowed);
});

describe('texts to copy', () => {
  // Tags are removed before entities are decoded, so `&lt;y&gt;` survives as the text `<y>`. A
  // text is stored at its closing tag, which is why a template that never ends yields nothing.
  test.each<[string, string, [string, string][]]>([
    ['a plain one', '<template id="a">Run me</template>', [['a', 'Run me']]],
    ['the later of two', `<TEMPLATE class=x id='a'>1</TEMPLATE ><template id="a">2</template>`, [['a', '2']]],
    [
      'without tags',
      '<template id="a"> <b>x</b> &lt;y&gt;&nbsp;&#x41;&#66; </template>',
      [['a', 'x <y> AB']],
    ],
    ['an impossible character', '<template id="a">&#x110000;</template>', [['a', '&#x110000;']]],
    ['an empty one', '<template id="a"> <br> </template>', []],
    ['other tags', '<templates id="a">x</templates><template data-id="b">y</template>', []],
    ['one that never ends', '<template id="a">x', []],
  ])('%s', (_, html, targets) => {
    expect([...extractTemplateCopyTargets(html)]).toEqual(targets);
  });

  // Each page repeats one fragment many thousands of times, so that work growing with the square
  // of the length would exceed the limit.
  test('are found quickly in any page', () => {
    const work = measureWork(() => {
      extractTemplateCopyTargets(`<template id="a">${'<'.repeat(150_000)}</template>`);
      extractTemplateCopyTargets('<template '.repeat(30_000));
      extractTemplateCopyTargets('<template id="a">'.repeat(30_000));
    });
    expect(work).toBeLessThan(500);
  });
});

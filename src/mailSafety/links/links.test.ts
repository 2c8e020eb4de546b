/*
 * Checks how a link is judged, from the address alone up to the tap that opens it. The first tests
 * call findDeceptiveLink and compare its verdict. The later ones call openEmailLink with
 * window.open replaced by a mock, and read the outcome in two places: the alert queue and the
 * calls of that mock. The queue is shared between tests, so takeAlert closes the alert that it
 * reads. The last tables feed very long input and limit the work that judging it may take.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { measureWork } from '@/testing/measureWork';
import { getCurrentAlert, resolveAlert } from '@/ui/alerts/alertQueue';
import { findDeceptiveLink } from './deceptiveLink';
import { openEmailLink } from './openEmailLink';

/**
 * Neither argument is escaped, so both must be ready to stand in HTML.
 */
const link = (href: string, text: string) => `<p><a href="${href}">${text}</a></p>`;

test.each([
  ['https://bank.example@evil.example/', 'credentials evil.example'],
  ['https://a@x.list-manage.com/', 'credentials x.list-manage.com'],
  ['https://evil.example/?mail=a@b.example', undefined],
  ['http://192.168.1.1:80/x', 'ip-address 192.168.1.1'],
  ['http:\\\\0xC0A80101', 'ip-address 192.168.1.1'],
  ['http://999.999.1.1/', undefined],
  ['https://[2001:db8::1]/', 'ip-address [2001:db8::1]'],
  ['https://www.xn--pple-43d.example/', 'punycode www.xn--pple-43d.example'],
  ['https://xn--pple-43d.sendgrid.net/', 'punycode xn--pple-43d.sendgrid.net'],
  ['https://www.google.com/url?q=http%3A%2F%2F10.0.0.1%2Flogin', 'ip-address 10.0.0.1'],
  ['https://münchen.de/', undefined],
  ['https://почта.рф/', undefined],
  ['https://さくらshop.jp/', undefined],
  ['https://раураl.com/', 'punycode xn--l-7sba6dbr.com'],
  ['https://аррӏе.com/', 'punycode xn--80ak6aa92e.com'],
  ['https://paypạl.com/', 'punycode xn--paypl-m11b.com'],
  ['https://my-банк.com/', 'punycode xn--my--8cde9cua.com'],
  ['tel:+4712345', undefined],
  ['ftp://a@1.2.3.4/', undefined],
])('the address %s by itself is judged as %s', (url, verdict) => {
  const found = findDeceptiveLink(url, '');
  // The `&&` keeps a missing verdict undefined, instead of turning it into a text.
  expect(found && `${found.reason} ${found.actualHost}`).toBe(verdict);
});

test.each([
  ['https://evil.example.net/login/', 'www.harbour-bank.example', 'harbour-bank.example'],
  ['https://evil.example.net/login', 'HTTPS://Harbour-Bank.example/login?x=1', 'harbour-bank.example'],
  ['https://two.co.uk/', 'one.co.uk', 'one.co.uk'],
  ['https://mail.shop.example/', 'shop.example', undefined],
  ['https://mail.one.co.uk/', 'one.co.uk', undefined],
  ['https://evil.com.mx/', 'www.mybank.com.mx', 'mybank.com.mx'],
  ['https://help.mybank.com.mx/', 'www.mybank.com.mx', undefined],
  ['https://evil.dyndns.org/', 'shop.dyndns.org', 'shop.dyndns.org'],
  ['https://evil.example/', 'example.com', 'example.com'],
  ['https://evil.example/', 'example.com is safe', undefined],
  ['https://evil.example/', 'www.mybank-', undefined],
  ['https://code.example/', 'package.json', undefined],
  ['https://code.example/', 'Node.js', undefined],
  ['https://code.example/', 'README.md', undefined],
  ['https://evil.example/', 'bank.md', 'bank.md'],
  ['https://drive.example/', 'Photos.zip', undefined],
  ['https://evil.example/', 'Log in', undefined],
  ['https://x.list-manage.com/track/click?u=1', 'www.shop.example', undefined],
  ['https://x.list-manage.com/subscribe', 'www.shop.example', 'shop.example'],
  ['https://evil.github.io/', 'shop.github.io', 'shop.github.io'],
  ['https://sites.google.com/view/a', 'www.google.com', 'google.com'],
  ['https://drive.example/d/1', 'report.pdf', undefined],
  ['https://evil.example/', 'https://почта.рф/', 'почта.рф'],
  ['https://notlist-manage.com/', 'www.shop.example', 'shop.example'],
])('the link to %s with the text "%s" is judged to show %s', (url, text, shownHost) => {
  // The first link is a decoy: its text must not be taken for that of the second. The second ends
  // in two slashes where the judged address has one or none, so `/login/` has to be found as
  // `/login//`.
  const html = link('https://other.example', 'www.none.example') + link(`${url.replace(/\/$/, '')}//`, text);
  expect(findDeceptiveLink(url, html)).toEqual(
    shownHost && { reason: 'text-mismatch', actualHost: new URL(url).host, shownHost },
  );
});

// Paths differ by case, so /A and /a are two addresses. After 399 other links the bad one is the
// 400th and still read; one more link before it makes it the 401st, which is ignored.
test('the texts of a message are found by the exact address, among its first 400 links', () => {
  const bad = link('https://evil.example/A', 'www.bank.example');
  expect(findDeceptiveLink('https://evil.example/a', bad)).toBeUndefined();
  const others = link('https://x.example', 'x').repeat(399);
  expect(findDeceptiveLink('https://evil.example/A', others + bad)).toBeDefined();
  expect(findDeceptiveLink('https://evil.example/A', `${others}${link('y', 'y')}${bad}`)).toBeUndefined();
});

const open = vi.fn();
beforeEach(() => vi.stubGlobal('window', { open }));
afterEach(() => {
  vi.unstubAllGlobals();
  // The mock outlives each test, so its calls must be cleared or the counts would add up.
  open.mockReset();
});

/** Closes the alert by one of its buttons, and returns its texts. */
function takeAlert(press?: string) {
  const alert = getCurrentAlert();
  if (!alert) return undefined;
  resolveAlert(alert.id);
  // Without `press` no button matches, so the alert closes as if dismissed and nothing opens.
  // "Cancel" has no handler, hence the optional call.
  alert.buttons.find(({ text }) => text === press)?.onPress?.();
  return [alert.title, alert.message];
}

test('a link that looks like a trap opens only when the user insists', () => {
  const html = link('https://evil.example.net/login/', 'www.harbour-bank.example');
  // "Cancel" must come first: the check at the start of the second round then also proves that
  // cancelling opened nothing.
  for (const press of ['Cancel', 'Open anyway']) {
    openEmailLink('https://evil.example.net/login/', html);
    expect(open).not.toHaveBeenCalled();
    expect(takeAlert(press)).toEqual([
      'Check this link',
      'The link says harbour-bank.example, but it actually opens evil.example.net. Phishing emails often use this trick.',
    ]);
  }
  expect(open).toHaveBeenCalledTimes(1);
  // The message has no link to this address, so there is no text to contradict it, and it opens
  // without a question.
  openEmailLink('https://harbour-bank.example/', html);
  expect(open).toHaveBeenCalledTimes(2);
  expect(takeAlert()).toBeUndefined();
});

// Both sides must be brought to the same form before they are compared: lower-case host, no
// default port, `/a/../login` shortened to `/login`, a space as %20, backslashes as slashes, and
// character references decoded. In the last case, a quoted `>` must not end the tag, and
// `data-href` must not pass for `href`.
test.each([
  ['https://evil.example/login', 'href="HTTPS://Evil.example:443/a/../login"'],
  ['https://evil.example/a%20b', 'href=" https://evil.example/a b "'],
  ['https://evil.example/', 'href="https:\\\\evil.example"'],
  ['https://evil.example/', 'href="https&colon;//evil.example"'],
  ['https://evil.example/', 'title=">" data-href="https://bank.example" href="https://evil.example"'],
])(
  'the text of a link to %s is found although the message spells the address in another way',
  (url, attributes) => {
    openEmailLink(url, `<a ${attributes}>www.bank.example</a>`);
    expect(takeAlert()?.[1]).toMatch(/^The link says bank\.example, /);
    expect(open).not.toHaveBeenCalled();
  },
);

// Each text reads as a familiar host to the eye, in spite of an invisible character, a wide full
// stop, Cyrillic letters, a final dot or decoration around it. The alert must name the host in
// Latin letters.
test.each([
  'www.bank.example',
  ' www.ba\u200bnk．example/login ',
  'www.bаnk.example',
  'www.bank.еxample',
  'еxample.com',
  'www.bank.example.',
  'www.bank.example →',
  '🔒 «www.bank.example»',
  'https:\\\\bank.example',
])('the user is asked before a link that shows "%s" opens another site', (text) => {
  // The message itself only says "here", so the warning can come from nothing but the texts passed
  // in.
  openEmailLink('https://evil.example/', link('https://evil.example/', 'here'), [text]);
  expect(takeAlert()?.[1]).toMatch(/^The link says (?:bank\.example|example\.com), /);
  expect(open).not.toHaveBeenCalled();
});

test.each([
  ['https://evil.example/', 'Log in'],
  ['https://evil.example/', 'Sorry.Try again'],
  ['https://xn--mnchen-3ya.de/rathaus', 'www.münchen.de'],
  [
    'https://eur01.safelinks.protection.outlook.com/?url=https%3A%2F%2Fshop.example%2Fa&data=1',
    'www.shop.example',
  ],
  ['https://click.pstmrk.it/3s/www.shop.example%2Fa/x/y', 'www.shop.example'],
  ['https://urldefense.com/v3/__https://shop.example/a__;!!x$', 'www.shop.example'],
])('%s opens at once with the text "%s", even if other links to it show another site', (url, text) => {
  openEmailLink(url, link(url, 'www.bank.example'), [text]);
  expect(takeAlert()).toBeUndefined();
  expect(open).toHaveBeenCalledTimes(1);
});

test('each text at a link is judged by itself, and as a whole', () => {
  const judge = (texts: string[]) => {
    openEmailLink('https://evil.example/', '', texts);
    // Cuts the message at its first comma, which leaves just the host that the link claims.
    return takeAlert()?.[1]?.split(',', 1)[0];
  };
  expect(judge(['Log in', 'at', 'example.com', 'www.bank.example'])).toBe('The link says example.com');
  // A host within a sentence is no claim, the real host agrees with the address, and an empty text
  // says nothing.
  expect(judge(['Log in at example.com', 'evil.example', ''])).toBeUndefined();
});

// The second address is wrapped twice, and both layers must be removed to reach evil.example. The
// last one starts on the very site that its text names, and is still reported because it leads
// away from it.
test.each([
  'https://www.google.com/url?sa=t&url=https://evil.example/',
  'https://eur01.safelinks.protection.outlook.com/?url=https%3A%2F%2Fwww.google.com%2Furl%3Fq%3Dhttps%3A%2F%2Fevil.example',
  'https://x.r.us-east-1.awstrack.me/L0/https:%2F%2Fevil.example%2Fa/1/2',
  'https://bank.example/redirect?to=https%3A%2F%2Fevil.example',
])('%s is judged by its target', (url) => {
  openEmailLink(url, '', ['www.bank.example']);
  expect(takeAlert()?.[1]).toMatch(/^The link says bank\.example, but it actually opens evil\.example\./);
});

/**
 * Services leave out the padding of base64. The readers recognise these codes by their beginnings,
 * so a target must start with "http" and a record with a quoted key.
 */
const encode = (text: string) => btoa(text).replace(/=+$/, '');
const encodeRecord = (record: object) => encode(JSON.stringify(record));

test.each<[string, (target: string) => string]>([
  ['click.convertkit-mail2.com', (target) => `/a/b/${encode(target)}`],
  ['e.customeriomail.com', (target) => `/e/c/${encodeRecord({ id: 1, href: target })}/c`],
  ['links-1.govdelivery.com', (target) => `/CL0/${encodeURIComponent(target)}/1/b`],
  ['lnks.gd', (target) => `/l/${encodeRecord({ alg: 'a' })}.${encodeRecord({ url: target })}.b`],
  ['mandrillapp.com', (target) => `/track/click/1/${new URL(target).host}?p=a`],
  ['shop.activehosted.com', (target) => `/Prod/link-tracker?redirectUrl=${encode(target)}&sig=a`],
  ['substack.com', (target) => `/redirect/2/${encodeRecord({ e: target })}.b`],
  ['clicktime.symantec.com', (target) => `/a/1/b=?d=c&u=${encodeURIComponent(target)}`],
  ['eu1.protection.sophos.com', (target) => `/?d=a&u=${encode(target)}`],
  ['eur01.safelinks.protection.outlook.com', (target) => `/ap/t-1/?url=${encodeURIComponent(target)}`],
  ['protect-eu.mimecast.com', (target) => `/s/a?domain=${new URL(target).host}`],
  ['protect.checkpoint.com', (target) => `/v2/r02/___${target}___.b`],
  ['secure-web.cisco.com', (target) => `/a/${encodeURIComponent(target)}`],
  ['urldefense.com', (target) => `/v3/__${target}__;!!a$`],
  [
    'urldefense.proofpoint.com',
    (target) =>
      `/v2/url?u=${target.replace(/[-:?=]/g, (sign) => `-${sign.charCodeAt(0).toString(16)}`).replace(/\//g, '_')}&d=a`,
  ],
  ['l.facebook.com', (target) => `/l.php?u=${encodeURIComponent(target)}`],
])('a link through %s is judged by its target', (host, write) => {
  const ask = (target: string) => {
    openEmailLink(`https://${host}${write(target)}`, '', ['www.shop-one.example']);
    return takeAlert()?.[1];
  };
  // Silence alone would prove little, as a known service whose target can't be read is silent too.
  // The second expectation shows that the target was really found.
  expect(ask('https://shop-one.example/sale?id=5')).toBeUndefined();
  expect(ask('https://evil.example/sale?id=5')).toMatch(/but it actually opens evil\.example\./);
});

// These addresses don't tell their target. The last one is a gateway around such a counter, so the
// tolerance must also hold one layer down.
test.each([
  'https://u1.ct.sendgrid.net/ss/c/u001.a/4b/c',
  'https://ctrk.klclick1.com/l/a',
  'https://a.r.bh.d.sendibt3.com/tr/cl/b',
  'https://a.r.sendibm1.com/mk/cl/f/b',
  'https://shop.cmail3.com/t/r-l-a-b-r/',
  'https://link.mail.beehiiv.com/ss/c/u001.a/4b/c',
  'https://substack.com/redirect/12ab-34cd?j=a',
  `https://eur01.safelinks.protection.outlook.com/?url=${encodeURIComponent('https://ctrk.klclick1.com/l/a')}`,
])('%s opens at once, because mail services count clicks in this way', (url) => {
  openEmailLink(url, '', ['www.shop.example']);
  expect(takeAlert()).toBeUndefined();
});

/**
 * Its result can be wrapped again, which the last case below does seven times.
 */
const redirect = (target: string) => `https://www.google.com/url?q=${encodeURIComponent(target)}`;

// None of these may profit from the tolerance for known services: a service's path on another
// domain, a name that only resembles one, a number beyond the row, or an ordinary page of a
// service. Several targets that disagree, or too many layers to follow, must also lead to a
// warning.
test.each([
  'https://click.evil.example/ls/click?upn=a',
  'https://links.evil.example/CL0/https:%2F%2Fwww.bank.example%2F/1/a',
  'https://evil.example/redirect?url=https%3A%2F%2Fwww.bank.example',
  `https://evil.example/click/${encode('https://www.bank.example/')}`,
  'https://klclick1.com.evil.example/l/a',
  'https://ctrk.klclick77.com/l/a',
  'https://my-sendgrid.net/ls/click?upn=a',
  'https://bank.activehosted.com/f/1',
  'https://bank.substack.com/p/login',
  'https://bank.beehiiv.com/p/login',
  'https://a.r.sendibm1.com/mk/mr/b',
  'https://bank.cmail3.com/t/ViewEmail/r/a',
  'https://bit.ly/a',
  'https://www.google.com/url?q=//evil.example',
  'https://www.google.com/url?url=https://www.bank.example&q=https://evil.example',
  `https://www.google.com/url?${'a=https://www.bank.example&'.repeat(9)}q=${redirect('https://evil.example')}`,
  Array.from({ length: 7 }).reduce<string>(redirect, 'https://evil.example'),
])('%s could be a trap with the text "www.bank.example"', (url) => {
  openEmailLink(url, '', ['www.bank.example']);
  expect(takeAlert()?.[1]).toMatch(/^The link says bank\.example, /);
});

test('a link without a scheme opens on the web; one into the message itself does nothing', () => {
  for (const url of [
    'www.shop.example/a',
    '//shop.example/a',
    'shop.example:8080',
    'index.html',
    '/cart',
    '#top',
  ]) {
    openEmailLink(url);
  }
  // Three of the six open. A URL parser would take `shop.example:` for a scheme, so a bare host
  // must be recognised before parsing. `index.html` looks like a host but is a file name, and the
  // last two have no host of their own.
  expect(open.mock.calls.map(([url]) => url)).toEqual([
    'https://www.shop.example/a',
    'https://shop.example/a',
    'https://shop.example:8080/',
  ]);
  openEmailLink('//evil.example', '', ['www.bank.example']);
  expect(takeAlert()?.[1]).toMatch(/^The link says bank\.example/);
});

// In `0x7f.1`, 0x7f is 127 and the last number fills the remaining three bytes, which gives
// 127.0.0.1. In the third address, everything before the @ is a user name.
test.each([
  ['http://0x7f.1/', /bare IP address \(127\.0\.0\.1\)/],
  ['https://аpple.example/', /opens xn--pple-43d\.example\. Addresses/],
  ['https://bank.example@evil.example/', /where it really goes: it opens evil\.example\.$/],
])('the user is asked before %s opens, even without a message', (url, message) => {
  openEmailLink(url);
  expect(takeAlert()?.[1]).toMatch(message);
});

test.each(['<', '<a href=x>', `<a href="${'/'.repeat(1000)}x">a.`, '<a href=x>a.b</a>'])(
  'judges a link quickly in a long message of %j',
  (piece) => {
    // About a million characters for each piece: `repeat` drops the fraction, so the piece of 1014
    // characters is repeated 986 times.
    const html = piece.repeat(1_000_000 / piece.length);
    const work = measureWork(() => {
      // A long run of slashes that doesn't end the address is slow for a pattern that looks for
      // slashes at the end, if it starts anew at each of them.
      openEmailLink(`https://evil.example/${'/'.repeat(100_000)}x`, html);
    });
    expect(work).toBeLessThan(1000);
  },
);

// Each address grows a different part: the labels of the host, the run before a gateway's target,
// the number of targets, the depth of wrapping, and the pieces in base64. Work that grows with the
// square of the length would show here.
test.each([
  `https://${'a.'.repeat(50_000)}example/`,
  `https://urldefense.com/v3/${'_'.repeat(50_000)}${'a'.repeat(50_000)}`,
  `https://www.google.com/url?${'&q=https://www.google.com/url?q=https://a.example'.repeat(2000)}`,
  `https://www.google.com/url?q=${'https://www.google.com/url?q='.repeat(3000)}`,
  `https://substack.com/redirect/${'eyJ.'.repeat(25_000)}`,
])('judges a long address quickly', (url) => {
  expect(measureWork(() => openEmailLink(url, '', ['www.bank.example']))).toBeLessThan(1000);
});

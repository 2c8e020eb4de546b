/*
 * Builds the finished HTML of six system messages as plain strings. Each one joins pieces from the
 * layout and from the small helpers here into a body, and cardDocument wraps that body in the page
 * with header, footer and styles. This happens once, while the module loads, so a helper declared
 * as a constant must stand above the first document that uses it. Colours go in as CSS variables,
 * which lets the same string follow the theme of the page that shows it.
 */
import { APP_PRODUCTION_HOSTNAME, VORLIX_LANDING_URL } from '@/deployment/hosts';
import {
  COMPANION_CHAT_URL,
  COMPANION_VPN_URL,
  DISCORD,
  DOWNLOADS,
  ICONS_URL,
  LINKEDIN,
  PICTURES_URL,
  REDDIT,
  SUPPORT_ADDRESS,
  TELEGRAM,
  X,
} from './addresses';
import {
  cardDocument,
  companyAddress,
  divider,
  headline,
  illustration,
  LINK_COLOR,
  paragraph,
  signOff,
  subheading,
  TEXT_FONT,
  WIDE_SCREEN_STYLES,
  wideButton,
} from './cardLayout';
import { image, layoutTable, link, row, themed } from './markup';

/**
 * Items go in as markup, which is how the aliases message gets its bold words. A literal ampersand
 * or angle bracket in an item must therefore be written as a character reference.
 */
const list = (tag: 'ol' | 'ul', items: string[]) =>
  `<${tag} style="margin:0 0 16px;padding-left:24px;font-size:16px;line-height:24px;color:${themed('textPrimary')}">${items
    .map((item) => `<li style="margin-bottom:8px">${item}</li>`)
    .join('')}</${tag}>`;

/**
 * Two buttons share a line: 46% width plus 1% margin on either side makes 48% each, and border-box
 * keeps padding and border inside the 46%. Below about 246px of room the minimum width of 118px no
 * longer lets two fit, and they stack. The icon's alt text is empty because the name follows it,
 * and its inline-block comes after the block display that image sets, so it wins.
 */
const downloadButton = ({ name, icon, url }: (typeof DOWNLOADS)[number]) =>
  link(
    url,
    `${image(`${ICONS_URL}/${icon}`, '', 'display:inline-block;width:20px;height:20px;vertical-align:middle;margin-right:10px', 'width="20" height="20"')}${name}`,
    `display:inline-block;box-sizing:border-box;width:46%;min-width:118px;margin:0 1% 12px;padding:12px 8px;border-radius:14px;border:1px solid ${themed('borderDividerStroke')};font-size:14px;line-height:20px;font-weight:600;text-align:center;white-space:nowrap;color:${themed('textPrimary')}`,
  );

/**
 * The backdrop colour also brings padding around the card, see cardDocument. Header, footer and
 * styles are the defaults.
 */
export const welcomeHtml = cardDocument({
  preheader: 'Your private mailbox is ready.',
  backdrop: themed('bgSurfaceHovered'),
  body: [
    headline('Welcome to Vorlix Mail!'),
    paragraph('Thank you for joining us. Your mailbox is ready, and it belongs to you alone.'),
    illustration('inbox-1200x720.png', 'The inbox of Vorlix Mail on a phone'),
    paragraph('This is what you can do from today on:'),
    list('ul', [
      'write sealed mail to other users, and mail under a password to everyone else',
      'keep your address private with aliases and hide-my-email addresses',
      'see codes, flights, stays and parcels as cards above the message',
    ]),
    paragraph(
      `The service grows every week, and your ideas decide what comes next. Write to us at any time: ${link(`mailto:${SUPPORT_ADDRESS}`, SUPPORT_ADDRESS, `color:${LINK_COLOR}`)}`,
    ),
    subheading('Take your mail with you'),
    `<div style="text-align:center">${DOWNLOADS.map(downloadButton).join('')}</div>`,
    signOff(),
  ].join('\n'),
});

/**
 * Without a backdrop the cell around the card gets neither padding nor background, so the card
 * reaches the edge on a narrow screen.
 */
export const aliasesHtml = cardDocument({
  preheader: 'One mailbox, an address for every occasion.',
  body: [
    headline('Discover the power of aliases'),
    paragraph(
      'An alias is a further address of your mailbox. Mail to it reaches you, while your main address stays private.',
    ),
    illustration('aliases-1200x720.png', 'A list of aliases in the settings'),
    subheading('How it works'),
    list('ol', [
      'Open the settings and choose Aliases.',
      'Create an address for a shop, a club or a project.',
      'Give it away instead of your main address, or choose it as sender when you write.',
      'Switch it off as soon as you no longer want to hear from someone.',
    ]),
    illustration('alias-sender-1200x720.png', 'An alias chosen as the sender of a new message'),
    subheading('Why it pays'),
    list('ul', [
      '<strong>Privacy:</strong> nobody learns your main address without need.',
      '<strong>Order:</strong> work, shopping and friends stay apart.',
      '<strong>Quiet:</strong> unwanted mail stops at its source, and you see who passed your address on.',
    ]),
    paragraph(
      `${link(VORLIX_LANDING_URL, 'More about aliases', `color:${themed('staticVioletToNeon')};font-weight:600`)}`,
    ),
    signOff(),
  ].join('\n'),
});

/** Fills the preview line of mail programs. Otherwise they show the beginning of the message after the preheader. */
const PREVIEW_FILLER = '\u00A0\u200C\u200B\u200D\u200E\u200F\uFEFF'.repeat(123);

/**
 * Drawn inline because a picture loaded through an img element cannot read the page's CSS
 * variables. The square and the lettering follow the theme, while the two paths keep fixed
 * colours. The view box equals the drawn size, so one unit is one pixel: the square ends at 32 and
 * the lettering starts at 42.
 */
const DRAWN_LOGO = `<svg xmlns="http://www.w3.org/2000/svg" width="148" height="32" viewBox="0 0 148 32" role="img" aria-label="Vorlix Mail"><rect width="32" height="32" rx="9" fill="${themed('staticBlackToWhite')}"/><path d="M8 11l8 6.5L24 11v10H8z" fill="#767BED"/><path d="M8 11h16l-8 6.5z" fill="#B9BCFF"/><text x="42" y="22" font-family="Inter,Arial,sans-serif" font-size="17" font-weight="600" fill="${themed('staticBlackToWhite')}">Vorlix Mail</text></svg>`;

/**
 * One rule for each pair of family and file name, so 'DM Mono' loads fonts/dm-mono.woff2 below the
 * icons' address. With swap, the text shows in a fallback font until the file has arrived.
 */
const FONT_FACES = (
  [
    ['DM Mono', 'dm-mono'],
    ['Uncut', 'uncut'],
    ['Inter', 'inter'],
  ] as const
)
  .map(
    ([family, file]) =>
      `@font-face { font-family: '${family}'; src: url('${ICONS_URL}/fonts/${file}.woff2') format('woff2'); font-display: swap; }`,
  )
  .join('\n');

/**
 * Styles given here replace the default ones, so WIDE_SCREEN_STYLES has to be added by hand or the
 * card would lose its wide layout. The backdrop 'transparent' looks idle but is needed: any
 * non-empty value makes cardDocument set the class "backdrop", which the media rule addresses.
 * From 768px on, that rule puts a colour and 32px of padding in place of the inline 16px and 8px,
 * and it needs !important to beat inline styles.
 */
export const discordHtml = cardDocument({
  preheader: `Join the Vorlix Mail community on Discord${PREVIEW_FILLER}`,
  styles: `\n${FONT_FACES}${WIDE_SCREEN_STYLES}\n@media (min-width: 768px) { .backdrop { background: ${themed('bgBlockquote')} !important; padding: 32px !important; } }`,
  backdrop: 'transparent',
  header: link(VORLIX_LANDING_URL, DRAWN_LOGO, 'display:inline-block'),
  body: [
    headline('Join our community on Discord'),
    paragraph('Meet the people who build Vorlix Mail and the people who use it, in one place.'),
    illustration('discord-1200x720.png', 'A conversation of the community on Discord'),
    list('ul', [
      'See new features before everyone else.',
      'Ask for help at any time of the day.',
      'Vote on what comes next.',
    ]),
    wideButton(DISCORD.url, 'Join on Discord', {
      background: themed('staticViolet'),
      color: themed('staticWhite'),
    }),
    paragraph(
      `Not there yet? ${link(VORLIX_LANDING_URL, 'Read what is new', `color:${themed('staticVioletToNeon')}`)} on our site.`,
      'text-align:center',
    ),
    signOff(),
  ].join('\n'),
});

/**
 * The order here is the order of the buttons in the message.
 */
const NETWORK_BUTTONS = [
  { page: DISCORD, background: '#5865F2' },
  { page: REDDIT, background: '#C93A00' },
  { page: LINKEDIN, background: '#0A66C2' },
  { page: TELEGRAM, background: '#1C7AB0' },
  { page: X, background: '#0F1419' },
];

/**
 * The label is a fixed white, not a theme colour, because the backgrounds behind it are fixed too
 * and do not change with the theme.
 */
export const linksHtml = cardDocument({
  preheader: 'Follow us where you like it best.',
  body: [
    headline('Follow Vorlix Mail'),
    paragraph('Be the first to hear what is new, with tips for private mail and a look behind the scenes.'),
    ...NETWORK_BUTTONS.map(({ page, background }) =>
      wideButton(page.url, `Follow us on ${page.name}`, { background, color: '#FFFFFF' }),
    ),
    signOff(),
  ].join('\n'),
});

/**
 * Two tiles fill a line exactly: 48% width and twice 1% margin make 50%. Even one space between
 * tiles would push the second onto the next line, so the caller has to join them without a gap.
 */
const productTile = (url: string, picture: string, name: string) =>
  link(
    url,
    image(`${PICTURES_URL}/${picture}`, name, 'width:100%;height:auto;border-radius:16px'),
    'display:inline-block;width:48%;margin:0 1% 12px;vertical-align:top',
  );

/**
 * The badge may not wrap, so on a narrow screen it is the name and description that break into
 * more lines.
 */
const comingProduct = (name: string, description: string) =>
  layoutTable(
    `<tr><td style="padding:16px 0 16px 16px;font-size:16px;line-height:24px;color:${themed('textPrimary')}"><strong>${name}</strong><br><span style="font-size:14px;color:${themed('textSecondary')}">${description}</span></td><td align="right" style="padding:16px;white-space:nowrap"><span style="display:inline-block;padding:4px 12px;border-radius:12px;font-size:12px;line-height:16px;font-weight:600;background:${themed('staticVioletTransparent2')};color:${themed('staticViolet')}">Coming soon</span></td></tr>`,
    `margin-bottom:12px;border-radius:16px;background:${themed('bgSurfaceHovered')}`,
  );

/**
 * Four tiles give two lines of two. The empty separator and the font size of 0 on the wrapper keep
 * any white space between them from taking up width.
 */
export const ecosystemHtml = cardDocument({
  preheader: 'Private by design, from one maker.',
  body: [
    headline('Welcome to Vorlix Ecosystem!'),
    paragraph('Vorlix Mail is one of a family of products that keep your digital life private.'),
    `<div style="text-align:center;font-size:0">${[
      productTile(
        COMPANION_CHAT_URL,
        'chat-600x600.png',
        'Vorlix Chat: an assistant that keeps your questions to itself',
      ),
      productTile(COMPANION_VPN_URL, 'vpn-600x600.png', 'Vorlix VPN: a private road through every network'),
      productTile(
        `https://drive.${APP_PRODUCTION_HOSTNAME}/`,
        'drive-600x600.png',
        'Vorlix Drive: sealed storage for your files',
      ),
      productTile(
        `https://notes.${APP_PRODUCTION_HOSTNAME}/`,
        'notes-600x600.png',
        'Vorlix Notes: thoughts that stay yours',
      ),
    ].join('')}</div>`,
    comingProduct('Vorlix Calendar', 'Appointments that nobody else reads.'),
    comingProduct('Vorlix Meet', 'Conversations sealed from end to end.'),
    signOff(),
  ].join('\n'),
});

/**
 * The value cell asks for the full width, which shrinks the name column to its longest name, since
 * names do not wrap. Long values may break inside a word rather than widen the table.
 */
const detail = (name: string, value: string) =>
  `<tr><td style="padding:6px 16px 6px 0;white-space:nowrap;vertical-align:top;font-family:${TEXT_FONT};font-size:14px;line-height:20px;color:${themed('textSecondary')}">${name}</td><td width="100%" style="padding:6px 0;font-family:${TEXT_FONT};font-size:14px;line-height:20px;font-weight:600;word-break:break-word;color:${themed('textPrimary')}">${value}</td></tr>`;

/**
 * The marks in triple braces pass through the layout unchanged, so the exported string still holds
 * where, when and device to be filled in. The empty styles are deliberate input, not the same as
 * leaving them out: no style element is written, and the card keeps its inline 24px padding at
 * every width. The footer given here replaces the usual one, so social icons and legal links are
 * absent, and the button carries an id by which it can be found.
 */
export const deviceHtml = cardDocument({
  preheader: 'A new device has logged in to your account.',
  backdrop: themed('bgSurfaceHovered'),
  styles: '',
  body: [
    headline('Did you log in from a new device?'),
    paragraph('A new device has logged in to your Vorlix Mail account:'),
    layoutTable(
      row(
        layoutTable(
          `${detail('Where', '{{{where}}}')}${detail('When', '{{{when}}}')}${detail('Device', '{{{device}}}')}`,
        ),
        'padding:12px 16px',
      ),
      `margin-bottom:16px;border-radius:16px;background:${themed('bgSurfaceHovered')}`,
    ),
    paragraph('If it was you, there is nothing to do.'),
    paragraph(
      'If it was not you, change your password now. Then end the sessions that you do not know in the settings under Active sessions.',
    ),
  ].join('\n'),
  footer: `${wideButton(
    'vorlixmail://change-password',
    'Change password',
    { background: themed('buttonPrimary'), color: themed('buttonPrimaryText') },
    'id="change-password-button"',
  )}${divider()}<div style="text-align:center">${companyAddress(themed('textTertiary'))}</div>`,
});

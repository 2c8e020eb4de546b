/*
 * Provides the building blocks of a card message and the function that assembles them into a whole
 * HTML page. The blocks return strings with inline styles sized for narrow screens; a few carry
 * class names through which WIDE_SCREEN_STYLES enlarges or rearranges them from 768px on. Callers
 * join blocks into a body and pass it to cardDocument, which adds logo, divider and footer unless
 * told otherwise. A renamed class must change in both places.
 */
import { VORLIX_LANDING_URL } from '@/deployment/hosts';
import {
  COMPANY_IMPRINT,
  DISCORD,
  ICONS_URL,
  LINKEDIN,
  PICTURES_URL,
  PRIVACY_URL,
  REDDIT,
  type SocialPage,
  TELEGRAM,
  TERMS_URL,
  X,
} from './addresses';
import { image, layoutTable, link, preheader, row, themed } from './markup';

/** The layout of the system messages for all users: one card with a headline in the middle. */

export const TEXT_FONT = 'Inter,Arial,sans-serif';
const HEADLINE_FONT = "'Uncut Sans',Inter,sans-serif";
const ADDRESS_FONT = "'DM Mono',monospace";
export const LINK_COLOR = '#6A5AF9';

/** Styles for wide screens: the footer has two columns, and the texts are larger. */
export const WIDE_SCREEN_STYLES = `
* { font-family: Inter, Arial, sans-serif; }
@media (min-width: 768px) {
  .headline { font-size: 32px !important; line-height: 40px !important; }
  .card { padding: 40px !important; }
  .cell { display: table-cell !important; width: 50% !important; vertical-align: middle !important; }
  .start { text-align: left !important; padding-bottom: 0 !important; }
  .end { text-align: right !important; }
}`;

export const headline = (text: string) =>
  `<h1 class="headline" style="margin:0 0 16px;font-family:${HEADLINE_FONT};font-size:24px;line-height:32px;font-weight:600;text-align:center;color:${themed('textPrimary')}">${text}</h1>`;

/**
 * The extra style comes last and so wins over the defaults. signOff passes margin-top:24px, which
 * turns the margin 0 0 16px into 24px above and still 16px below.
 */
export const paragraph = (text: string, style = '') =>
  `<p style="margin:0 0 16px;font-family:${TEXT_FONT};font-size:16px;line-height:24px;color:${themed('textPrimary')};${style}">${text}</p>`;

export const subheading = (text: string) =>
  `<h2 style="margin:24px 0 8px;font-family:${HEADLINE_FONT};font-size:20px;line-height:28px;font-weight:600;color:${themed('textPrimary')}">${text}</h2>`;

export const illustration = (name: string, alt: string) =>
  image(`${PICTURES_URL}/${name}`, alt, 'width:100%;height:auto;border-radius:16px;margin:8px 0 24px');

export const divider = () =>
  `<div style="height:1px;line-height:1px;margin:24px 0;background:${themed('borderDividerStroke')}"></div>`;

export const signOff = () => paragraph('Yours,<br>the Vorlix Mail team', 'margin-top:24px');

interface ButtonColors {
  background: string;
  color: string;
}

/**
 * The attributes go into the tag as written, for example an id; the colours are required because
 * there is no default pair.
 */
export const wideButton = (
  url: string,
  label: string,
  { background, color }: ButtonColors,
  attributes = '',
) =>
  `<a href="${url}" target="_blank" ${attributes} style="display:block;box-sizing:border-box;margin:0 0 12px;padding:14px 20px;border-radius:16px;font-family:${TEXT_FONT};font-size:16px;line-height:20px;font-weight:600;text-align:center;text-decoration:none;background:${background};color:${color}">${label}</a>`;

const logo = () =>
  link(
    VORLIX_LANDING_URL,
    image(`${ICONS_URL}/logo.png`, 'Vorlix Mail', 'height:32px;width:auto', 'height="32"'),
    'display:inline-block',
  );

const socialIcon = ({ name, icon, url }: SocialPage) =>
  link(
    url,
    image(`${ICONS_URL}/${icon}`, name, 'width:24px;height:24px', 'width="24" height="24"'),
    'display:inline-block;margin:0 6px',
  );

export const companyAddress = (color = themed('textSecondary')) =>
  `<span style="font-family:${ADDRESS_FONT};font-size:12px;line-height:18px;color:${color}">${COMPANY_IMPRINT}</span>`;

function footer(): string {
  // Stacks address and icons on narrow screens. The "cell" rule turns them back into table cells
  // of 50% each on wide ones.
  const cell = 'display:block;width:100%;text-align:center';
  const icons = [DISCORD, REDDIT, LINKEDIN, TELEGRAM, X].map(socialIcon).join('');
  // The underline works because link writes its own text-decoration:none before this style.
  const legal = `color:${themed('textSecondary')};text-decoration:underline`;
  return `${divider()}${layoutTable(
    `<tr><td class="cell start" style="${cell};padding-bottom:16px">${companyAddress()}</td><td class="cell end" style="${cell}">${icons}</td></tr>`,
  )}${paragraph(
    `${link(TERMS_URL, 'Terms of use', legal)} &nbsp; ${link(PRIVACY_URL, 'Privacy policy', legal)}`,
    `margin:20px 0 0;font-size:12px;line-height:18px;text-align:center;color:${themed('textSecondary')}`,
  )}`;
}

/**
 * For header, footer and styles, leaving the field out means the default, while an empty text
 * means none.
 */
interface CardContent {
  preheader: string;
  body: string;
  /** The background around the card. */
  backdrop?: string;
  header?: string;
  footer?: string;
  styles?: string;
}

export function cardDocument(content: CardContent): string {
  // An empty text must survive here, hence ?? and not ||. It then suppresses the style element
  // below.
  const styles = content.styles ?? WIDE_SCREEN_STYLES;
  // Decides class, padding and colour of the outer cell together; an empty text counts as no
  // backdrop.
  const { backdrop } = content;
  // The table is 100% wide but stops at 37.5rem, which is 600px at a root size of 16px, and the
  // automatic margins centre it.
  const card = layoutTable(
    row(
      `${content.header ?? logo()}${divider()}${content.body}${content.footer ?? footer()}`,
      'padding:24px',
      'class="card"',
    ),
    `max-width:37.5rem;margin:0 auto;border-radius:24px;background:${themed('bgSurface')}`,
  );
  // The preheader stands first in the body, ahead of the card, so that a preview taken from the
  // beginning of the text meets it before the headline.
  return `<!DOCTYPE html>
<html lang="en" dir="ltr">
<head>
<meta http-equiv="Content-Type" content="text/html; charset=UTF-8">
<meta name="x-apple-disable-message-reformatting">
${styles && `<style>${styles}\n</style>`}
</head>
<body style="margin:0;padding:0">
${preheader(content.preheader)}
${layoutTable(
  `<tr><td align="center" ${backdrop ? 'class="backdrop"' : ''} style="${backdrop ? `padding:16px 8px;background:${backdrop}` : ''}">${card}</td></tr>`,
)}
</body>
</html>`;
}

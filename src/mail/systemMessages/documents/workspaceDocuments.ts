/*
 * Builds the HTML of three letters once, when the module is loaded, and exports them as finished
 * strings. workspaceDocument lays out each letter from its content: logo, headline, optional
 * picture, text, optional button, panels and footer, stacked as rows of nested tables. Whatever
 * differs between recipients stays in the strings as {{{name}}} placeholders, which are filled
 * when a message is opened. Texts go into the markup without escaping here, so they have to be
 * written as HTML, and whoever fills a placeholder has to escape its value.
 */
import { COMPANY_IMPRINT, DISCORD, LINKEDIN, PICTURES_URL, REDDIT, TELEGRAM, X } from './addresses';
import { image, layoutTable, link, preheader, row, themed } from './markup';

/** The system messages for organisations: wide cards with panels, which link to what they describe. */

const FONT = "-apple-system,BlinkMacSystemFont,'Segoe UI',Roboto,Helvetica,Arial,sans-serif";

/**
 * Inline styles win over a style element, so the rules for narrow screens need !important. `.panel
 * .stack` has to stay more specific than `.stack`: it sets the cells of a panel back to the left,
 * which `.stack` would centre.
 */
const STYLES = `
a { color: ${themed('textLink')}; }
@media (max-width: 620px) {
  .card { width: 100% !important; }
  .pad { padding-left: 20px !important; padding-right: 20px !important; }
  .headline { font-size: 24px !important; line-height: 30px !important; }
  .text { font-size: 15px !important; line-height: 22px !important; }
  .stack { display: block !important; width: 100% !important; box-sizing: border-box !important; text-align: center !important; }
  .panel .stack { text-align: left !important; }
  .panel .picture { padding: 0 20px 20px !important; }
}`;

/**
 * Both colours of a pair are fixed and ignore the theme, so each text colour has to be readable on
 * its own background. The keys are also the type of a badge's colour.
 */
const BADGES = {
  violet: 'background:#E7E4FF;color:#4B3FB8',
  blue: 'background:#DDEBFF;color:#1F4E9E',
  green: 'background:#DDF5E4;color:#1B6B3A',
};

interface Panel {
  url: string;
  /**
   * The label is written in normal case, because the panel capitalises it. A placeholder wouldn't
   * survive that: {{{domain}}} would become {{{DOMAIN}}}, which has no value.
   */
  badge: { label: string; color: keyof typeof BADGES };
  /**
   * Also stands in an attribute as the spoken name of the link, where a double quote would end it.
   */
  title: string;
  description: string;
  /** A picture beside the text. */
  screenshot?: string;
}

/**
 * The link encloses the whole table, so that text and picture are one target to click.
 */
function panel({ url, badge, title, description, screenshot }: Panel): string {
  const text = `<span style="display:inline-block;padding:3px 10px;border-radius:8px;font-size:11px;line-height:16px;font-weight:700;letter-spacing:0.06em;${BADGES[badge.color]}">${badge.label.toUpperCase()}</span><div style="margin-top:12px;font-size:18px;line-height:24px;font-weight:600;color:${themed('textPrimary')}">${title}</div><div class="text" style="margin-top:4px;font-size:16px;line-height:24px;color:${themed('textSecondary')}">${description}</div>`;
  // Undefined without a screenshot, which is why the row below falls back to an empty string: the
  // template would print the word "undefined".
  const picture =
    screenshot &&
    `<td class="stack picture" width="42%" style="padding:20px 20px 20px 0;vertical-align:middle">${image(`${PICTURES_URL}/${screenshot}`, '', 'width:100%;height:auto;border-radius:12px')}</td>`;
  const box = layoutTable(
    `<tr><td class="stack" style="padding:20px;vertical-align:middle">${text}</td>${picture ?? ''}</tr>`,
    `border-radius:16px;background:${themed('bgSurfaceHovered')}`,
  );
  // Without the label, a screen reader would read out badge, title and description as the name of
  // the link.
  return `<a href="${url}" target="_blank" rel="noreferrer" aria-label="${title}" class="panel" style="display:block;margin-bottom:12px;text-decoration:none">${box}</a>`;
}

const rule = () =>
  `<div style="height:1px;line-height:1px;background:${themed('borderDividerStroke')}"></div>`;

function footer(): string {
  const small = `font-size:12px;line-height:18px;color:${themed('textSecondary')}`;
  // The order here is the order on the page. The icons are joined without blanks, so their margins
  // alone set the distance: 5px and 5px make 10px.
  const icons = [DISCORD, X, TELEGRAM, REDDIT, LINKEDIN]
    .map(({ name, icon, url }) =>
      link(
        url,
        image(`{{{iconsBase}}}/${icon}`, name, 'width:24px;height:24px', 'width="24" height="24"'),
        'display:inline-block;margin:0 5px',
      ),
    )
    .join('');
  // Repeats the colour of the text around the links, because the rule for links in STYLES would
  // apply otherwise.
  const legal = `text-decoration:underline;color:${themed('textSecondary')}`;
  return `${rule()}${layoutTable(
    `<tr><td class="stack" style="padding:20px 0 8px;${small}">${COMPANY_IMPRINT}</td><td class="stack" align="right" style="padding:20px 0 8px">${icons}</td></tr>`,
  )}<div style="padding-bottom:8px;text-align:center;${small}">${link('{{{termsUrl}}}', 'Terms of use', legal)} · ${link('{{{privacyUrl}}}', 'Privacy policy', legal)}</div>`;
}

interface WorkspaceContent {
  title: string;
  preheader: string;
  /**
   * A file name below PICTURES_URL, not an address.
   */
  hero?: string;
  lead: string;
  sub: string;
  action?: { url: string; label: string };
  panels: Panel[];
}

/**
 * A placeholder in the content needs a value in getWorkspaceValues. One without a value stays
 * visible in the opened letter.
 */
function workspaceDocument(content: WorkspaceContent): string {
  const { title, hero, lead, sub, action, panels } = content;
  const backdrop = themed('bgTemplateBackdrop');
  // The second paragraph adds its own colour after this one, and the later declaration of the same
  // property wins.
  const text = `font-size:17px;line-height:26px;color:${themed('textPrimary')}`;
  const button =
    action &&
    link(
      action.url,
      action.label,
      `display:inline-block;margin-top:20px;padding:14px 28px;border-radius:16px;font-size:16px;line-height:20px;font-weight:600;background:${themed('staticBlackToWhite')};color:${themed('staticWhiteToBlack')}`,
    );
  // A letter without a hero has an empty entry here, which the filter below removes before the
  // rows are joined.
  const rows = [
    row(
      image('{{{logoLightUrl}}}', 'Vorlix Mail', 'height:32px;width:auto', 'height="32"'),
      'padding:28px 0 20px',
    ),
    row(rule()),
    row(
      `<h1 class="headline" style="margin:0;font-size:32px;line-height:40px;font-weight:700;color:${themed('textPrimary')}">${title}</h1>`,
      'padding:28px 0 16px',
    ),
    hero &&
      row(
        image(`${PICTURES_URL}/${hero}`, '', 'width:100%;height:auto;border-radius:16px'),
        'padding-bottom:20px',
      ),
    row(
      `<div class="text" style="${text}">${lead}</div><div class="text" style="margin-top:8px;${text};color:${themed('textSecondary')}">${sub}</div>${button ?? ''}`,
      'padding-bottom:28px',
    ),
    row(panels.map(panel).join('')),
    row(`<div class="text" style="${text}">Yours,<br>the Vorlix Mail team</div>`, 'padding:16px 0 28px'),
    row(footer(), 'padding-bottom:20px'),
  ];
  // At full width, 680px less 40px on either side leave 600px for the content. The class lowers
  // the padding to 20px on narrow screens.
  const card = layoutTable(
    row(layoutTable(rows.filter(Boolean).join('\n')), 'padding:0 40px', 'class="pad"'),
    `max-width:680px;margin:0 auto;border-radius:24px;background:${themed('bgSurface')}`,
  );
  // The preheader comes first in the body, since mail clients show the first text of a message in
  // their lists. The mso comment is read by Outlook on Windows, where its !important beats the
  // inline list of fonts.
  return `<!DOCTYPE html>
<html lang="en">
<head>
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="x-apple-disable-message-reformatting">
<meta name="color-scheme" content="light dark">
<meta name="supported-color-schemes" content="light dark">
<title>${title}</title>
<style>${STYLES}
</style>
<!--[if mso]><style>* { font-family: Arial, Helvetica, sans-serif !important; }</style><![endif]-->
</head>
<body style="margin:0;padding:0;font-family:${FONT};background:${backdrop}">
${preheader(content.preheader, backdrop)}
${layoutTable(row(card, 'padding:16px 8px', 'align="center"'), `background:${backdrop}`)}
</body>
</html>`;
}

/**
 * A panel without a picture. A caller who wants one spreads the result and adds the screenshot, as
 * the owner's second letter does.
 */
const members = (badge: Panel['badge'], title: string, description: string): Panel => ({
  url: '{{{membersUrl}}}',
  badge,
  title,
  description,
});

/**
 * The button and the three panels open the same address. The preheader equals OWNER_WELCOME, which
 * the application shows in its list, so the two should change together.
 */
export const ownerWelcomeHtml = workspaceDocument({
  title: 'Your workspace is ready',
  preheader: 'Add your team, set up your domain, manage everything from here.',
  hero: 'workspace-1200x560.png',
  lead: 'Hello {{{ownerName}}}, you are the owner of {{{organization}}}.',
  sub: 'Three steps, and everybody can write.',
  action: { url: '{{{membersUrl}}}', label: 'Add colleagues' },
  panels: [
    members(
      { label: 'Team', color: 'violet' },
      'Invite your team',
      'Everybody gets an address on {{{domain}}} and a mailbox of their own.',
    ),
    members(
      { label: 'Domain', color: 'blue' },
      'Set up your domain',
      'Check that mail for your domain arrives, and add further ones.',
    ),
    members(
      { label: 'Administration', color: 'green' },
      'Keep everything in order',
      'Roles, second factors and storage of all members in one place.',
    ),
  ],
});

/**
 * Shared by the letters to owners and to members: a change here shows in both.
 */
const COMPANIONS: Panel[] = [
  {
    url: '{{{chatUrl}}}',
    badge: { label: 'Assistant', color: 'violet' },
    title: 'Vorlix Chat',
    description: 'Answers on your device: what you ask never leaves it.',
    screenshot: 'chat-panel-600x420.png',
  },
  {
    url: '{{{vpnUrl}}}',
    badge: { label: 'VPN', color: 'blue' },
    title: 'Vorlix VPN',
    description: 'A private road through every network, at home and on the way.',
    screenshot: 'vpn-panel-600x420.png',
  },
];

/**
 * The title equals the subject of this type in TEMPLATE_SUBJECTS, and the preheader equals
 * OWNER_ECOSYSTEM.
 */
export const ownerEcosystemHtml = workspaceDocument({
  title: 'Your plan includes more than email',
  preheader: 'Encrypted mail, private VPN and on-device AI — for every seat.',
  lead: 'Every seat of {{{organization}}} comes with the whole family.',
  sub: 'Nothing to order and nothing to set up: members sign in with their address.',
  panels: [
    ...COMPANIONS,
    {
      ...members(
        { label: 'Mail', color: 'green' },
        'Vorlix Mail',
        'Sealed mail, aliases and a workspace that you manage yourself.',
      ),
      screenshot: 'mail-panel-600x420.png',
    },
  ],
});

/**
 * For a member without a name, the lead reads "Hello there, welcome to the team."
 */
export const memberEcosystemHtml = workspaceDocument({
  title: 'Here is what your account includes',
  preheader: 'Your encrypted inbox, plus VPN and on-device AI.',
  lead: 'Hello {{{memberName}}}, welcome to the team.',
  sub: 'Your mailbox is ready, and two companions come with it.',
  panels: COMPANIONS,
});

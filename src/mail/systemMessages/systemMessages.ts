/*
 * Replaces the texts of system messages with the application's own, for rows of a list and for
 * opened messages. Both ways first pass keepTextDirection and then look up the type in the maps of
 * templateTexts. An opened message also gets its HTML: the document of its type, with placeholders
 * filled from the values that the service sent. Those values are escaped while the map of values
 * is built, so fill inserts them as they are.
 */
import { APP_CDN, VORLIX_LANDING_URL } from '@/deployment/hosts';
import { escapePlainText } from '@/html/escapeHtml';
import { keepTextDirection } from '@/mail/bodies/textDirection';
import type { FullMessage, MessageRow, TemplateData } from '@/mail/records';
import { COMPANION_CHAT_URL, COMPANION_VPN_URL } from './documents/addresses';
import { TEMPLATE_DOCUMENTS } from './documents/templateDocuments';
import {
  TEMPLATE_INTROS,
  TEMPLATE_SUBJECT_BUILDERS,
  TEMPLATE_SUBJECTS,
  TEMPLATE_TEXTS,
} from './templateTexts';

/** The service sends a system message as a type with a few values. The application writes the text. */

const WORKSPACE_TEMPLATE_TYPES = ['owner-welcome', 'owner-ecosystem', 'member-ecosystem'];

/**
 * A subject built with the organisation goes first, then a fixed one, then the service's own. The
 * name isn't escaped, because a subject is plain text.
 */
function getSubject({ templateType = '', templateData, subject }: MessageRow): string {
  const build = TEMPLATE_SUBJECT_BUILDERS.get(templateType);
  return build?.(templateData?.organization ?? '') ?? TEMPLATE_SUBJECTS.get(templateType) ?? subject;
}

/**
 * Rows without a type pass through uncopied. A row of an unknown type is copied, but keeps its
 * subject and intro.
 */
export function transformTemplateMessages<Row extends MessageRow>(rows: readonly Row[]): Row[] {
  return rows
    .map(keepTextDirection)
    .map((row) =>
      row.templateType
        ? { ...row, subject: getSubject(row), intro: TEMPLATE_INTROS.get(row.templateType) ?? row.intro }
        : row,
    );
}

export const transformTemplateThreads = transformTemplateMessages;

export function transformTemplateMessage(received: FullMessage): FullMessage {
  const message = keepTextDirection(received);
  const { templateType, templateData = {} } = message;
  // Types that this version doesn't know show the service's own text.
  if (!templateType || !TEMPLATE_TEXTS.has(templateType)) return message;
  const document = TEMPLATE_DOCUMENTS.get(templateType);
  // Text and HTML have to follow the spread, or the service's own would win. Without a document,
  // as for "promotion", the HTML is empty and the text remains to be shown.
  return {
    ...message,
    subject: getSubject(message),
    text: TEMPLATE_TEXTS.get(templateType),
    html: document ? [fill(document, getValues(templateType, templateData))] : [],
  };
}

/** Fills all placeholders in one pass: a value that looks like a placeholder stays as it is. */
function fill(document: string, values: ReadonlyMap<string, string>): string {
  // The replacement is a function because a string would give `$&` in a device's name a special
  // meaning.
  return document.replace(
    /\{\{\{(\w+)\}\}\}/g,
    (placeholder, name: string) => values.get(name) ?? placeholder,
  );
}

/**
 * A new document with placeholders needs a branch here: with an empty map they would all stay in
 * the letter.
 */
function getValues(templateType: string, data: TemplateData): ReadonlyMap<string, string> {
  if (templateType === 'login-alert') return getLoginValues(data);
  return WORKSPACE_TEMPLATE_TYPES.includes(templateType) ? getWorkspaceValues(data) : new Map();
}

function getLoginValues({ city, country, loginAt, device }: TemplateData): ReadonlyMap<string, string> {
  // Missing parts leave no stray comma: "Oslo" alone, or "Oslo, Norway" with a country.
  const place = [city, country].filter(Boolean).join(', ');
  return new Map([
    ['where', escapePlainText(place ? `${place} (approx.)` : 'Unknown')],
    ['when', escapePlainText(formatLoginTime(loginAt))],
    ['device', escapePlainText(device || 'Unknown')],
  ]);
}

function formatLoginTime(loginAt: string | undefined): string {
  // A missing or empty time becomes an invalid date, so the next line handles it together with
  // unreadable ones.
  const date = new Date(loginAt || Number.NaN);
  if (Number.isNaN(date.getTime())) return 'Unknown';
  const name = (options: Intl.DateTimeFormatOptions) =>
    new Intl.DateTimeFormat('en-US', options).format(date);
  // Local hours on a 24-hour clock, padded to two digits: 9 and 5 give "09:05".
  const clock = [date.getHours(), date.getMinutes()].map((value) => String(value).padStart(2, '0')).join(':');
  const day = `${name({ month: 'long' })} ${date.getDate()} ${date.getFullYear()}`;
  return `${name({ weekday: 'long' })}, ${day}, ${clock}`;
}

function getWorkspaceValues({
  organization = '',
  name,
  domain = '',
}: TemplateData): ReadonlyMap<string, string> {
  const addressee = escapePlainText(name || 'there');
  // The keys have to match the placeholders in the documents. The addresses aren't escaped here,
  // so the `&amp;` is already written for an attribute.
  return new Map([
    ['organization', escapePlainText(organization)],
    ['ownerName', addressee],
    ['memberName', addressee],
    ['domain', escapePlainText(domain)],
    ['membersUrl', `${VORLIX_LANDING_URL}/app/mailbox/loading?settings=workspace&amp;tab=users`],
    ['chatUrl', COMPANION_CHAT_URL],
    ['vpnUrl', COMPANION_VPN_URL],
    ['logoLightUrl', `${APP_CDN}/icons/logo.png`],
    ['logoDarkUrl', `${APP_CDN}/icons/logo-dark.png`],
    ['iconsBase', `${APP_CDN}/icons`],
    ['termsUrl', `${VORLIX_LANDING_URL}/terms-of-service`],
    ['privacyUrl', `${VORLIX_LANDING_URL}/privacy-policy`],
  ]);
}

import { newMessageId } from '../mail/delivery';
import type { MailFile } from '../mail/files';
import { type NewMessage, storeMessage } from '../mail/store';
import { textOfHtml } from '../mail/text';
import type { Letter, Message, Person, Reference, TemplateData } from '../mail/types';
import type { User } from '../world/types';
import { mainAddress } from '../world/users';
import type { World } from '../world/world';

export const MINUTE = 60_000;
export const HOUR = 60 * MINUTE;
export const DAY = 24 * HOUR;

/** A message as the seed files describe it. Missing fields get the usual values. */
export interface SeedMessage {
  from: Person;
  subject: string;
  /** One text for each paragraph. `html` replaces them when the markup matters. */
  lines?: string[];
  html?: string;
  /** The text of a message without HTML. */
  plain?: string;
  to?: Person[];
  cc?: Person[];
  replyTo?: Person[];
  files?: MailFile[];
  templateType?: string;
  templateData?: TemplateData;
  /** The id of the alias that received it. */
  addressId?: string;
  /** Its conversation, usually the id of the first message. */
  thread?: number | string;
  seen?: boolean;
  flagged?: boolean;
  answered?: boolean;
  forwarded?: boolean;
  isDraft?: boolean;
  reference?: Reference;
  encryptionType?: Letter['encryptionType'];
  encryptedContent?: Letter['encryptedContent'];
  /** Encrypts the finished message as its sender's client does. */
  seal?: (letter: Letter) => Letter & { secret?: string };
}

export function person(name: string, address: string): Person {
  return { name, address };
}

export function paragraphs(lines: string[]): string {
  return lines.map((line) => `<p>${line}</p>`).join('\n');
}

/** The machine-readable description that senders embed for mail applications. */
export function jsonLd(data: object): string {
  const text = JSON.stringify({ '@context': 'https://schema.org', ...data });
  return `<script type="application/ld+json">${text}</script>`;
}

/** "14 March 2025" */
export function writtenDate(time: number): string {
  return new Date(time).toLocaleDateString('en-GB', { day: 'numeric', month: 'long', year: 'numeric' });
}

/** "2025-03-14" */
export function isoDay(time: number): string {
  return new Date(time).toISOString().slice(0, 10);
}

function pageOf({ plain, html, lines }: SeedMessage): string[] {
  if (plain !== undefined) return [];
  return [html ?? paragraphs(lines ?? [])];
}

export function storeSeedMessage(
  world: World,
  user: User,
  place: { folder: string; id: number; storedAt: number },
  seed: SeedMessage,
): Message {
  const main = mainAddress(user);
  const html = pageOf(seed);
  const letter: Letter = {
    from: seed.from,
    to: seed.to ?? [person(main.name, main.address)],
    cc: seed.cc ?? [],
    bcc: [],
    subject: seed.subject,
    html,
    text: seed.plain ?? textOfHtml(html.join('\n')),
    date: new Date(place.storedAt).toISOString(),
    msgid: newMessageId(world),
    replyTo: seed.replyTo ?? [],
    files: seed.files ?? [],
    templateType: seed.templateType,
    templateData: seed.templateData,
    encryptionType: seed.encryptionType,
    encryptedContent: seed.encryptedContent,
  };
  const message: NewMessage = {
    ...(seed.seal ? seed.seal(letter) : letter),
    ...place,
    addressId: seed.addressId ?? main.id,
    thread: seed.thread === undefined ? undefined : `t_${user.id.slice(2)}_${seed.thread}`,
    seen: seed.seen ?? true,
    flagged: seed.flagged ?? false,
    isDraft: seed.isDraft ?? false,
    reference: seed.reference,
  };
  const stored = storeMessage(user, message);
  stored.answered = seed.answered ?? false;
  stored.forwarded = seed.forwarded ?? false;
  return stored;
}

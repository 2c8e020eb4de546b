/*
 * Stores drafts in the user's Drafts folder and links each to the message it answers or forwards.
 * A first save adds a message; a later one overwrites the same object, so its id stays. The link
 * is kept on both sides: the draft holds the reference, and the referenced message lists the draft
 * in `draftReferences`.
 */
import { notFound } from '../http/refusal';
import type { User } from '../world/types';
import { mainAddress, ownsAddress } from '../world/users';
import type { World } from '../world/world';
import { newMessageId } from './delivery';
import type { MailFile } from './files';
import { findReferenced, threadOf } from './references';
import { addMessage, announceCreated, findMessage, systemFolder } from './store';
import { textOfHtml } from './text';
import type { Letter, Message, Person, Reference } from './types';

interface DraftContent {
  from: Person;
  to: Person[];
  cc: Person[];
  bcc: Person[];
  subject: string;
  html: string;
  files: MailFile[];
  encryptionType?: Letter['encryptionType'];
  encryptedContent?: Letter['encryptedContent'];
  reference?: Reference;
}

function draftWithId(user: User, id: number): Message | undefined {
  const draft = findMessage(user, systemFolder(user, 'Drafts').id, id);
  // Another message that lies in the Drafts folder counts as missing, so it can't be overwritten
  // or sent as a draft.
  return draft?.isDraft ? draft : undefined;
}

/** Finds the draft that is being sent. It may be missing. */
export function takeDraft(user: User, id: number | undefined): Message | undefined {
  return id === undefined ? undefined : draftWithId(user, id);
}

/** Notes on the answered message which draft answers it. */
function linkDraft(user: User, { folder: mailbox, id }: Message, reference: Reference): void {
  // Does nothing when the referenced message can't be found. It doesn't check for duplicates, so
  // `saveDraft` calls it just for drafts that had no reference yet.
  findReferenced(user, reference)?.draftReferences.push({ mailbox, id, action: reference.action });
}

/** Stores a draft. With `replacedId` it replaces that draft. */
export function saveDraft(world: World, user: User, content: DraftContent, replacedId?: number): Message {
  const { html, reference } = content;
  const date = new Date().toISOString();
  // Shared by both ways of saving. A sender address that the user doesn't own falls back to the
  // main address for `addressId`.
  const facts = {
    ...content,
    html: [html],
    text: textOfHtml(html),
    date,
    addressId: (ownsAddress(user, content.from.address) ?? mainAddress(user)).id,
  };
  if (replacedId !== undefined) {
    const draft = draftWithId(user, replacedId) ?? notFound('Draft not found');
    // Must run before `Object.assign` below, which sets `draft.reference` and would hide that the
    // reference is new.
    if (reference && !draft.reference) {
      draft.thread = threadOf(user, reference) ?? draft.thread;
      linkDraft(user, draft, reference);
    }
    // Named explicitly because `content` may lack these keys. Their undefined values then clear
    // the encryption of the earlier save.
    const { encryptionType, encryptedContent } = content;
    Object.assign(draft, facts, { encryptionType, encryptedContent, reference, storedAt: Date.now() });
    announceCreated(world, user, draft);
    return draft;
  }
  const draft = addMessage(world, user, {
    ...facts,
    folder: systemFolder(user, 'Drafts').id,
    thread: threadOf(user, reference),
    msgid: newMessageId(world),
    replyTo: [],
    seen: true,
    isDraft: true,
  });
  // The link needs the id that `addMessage` has just assigned.
  if (reference) linkDraft(user, draft, reference);
  return draft;
}

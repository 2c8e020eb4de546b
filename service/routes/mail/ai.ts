/*
 * Answers the AI features of the mail client with fixed rules and prepared texts, so the same
 * input gives the same result. The routes first require a signed-in user, then check their input,
 * and reply either with JSON or with a stream of server-sent events. The translator and the speech
 * route also look up a message of the user in the mail store. The summary and the writing
 * assistant send their text in small pieces with a pause after each, so that a client can show it
 * growing.
 */
import { streamSSE } from 'hono/streaming';
import type { App } from '../../http/app';
import { refuse } from '../../http/refusal';
import {
  bool,
  type Check,
  filledText,
  int,
  optional,
  readBody,
  readRecord,
  type Shape,
  text,
} from '../../http/schema';
import { getMessage } from '../../mail/store';
import { escapeHtml } from '../../mail/text';
import { fillHtml } from '../../mail/wire';
import { makeSpeech } from '../../seed/speech';
import { signedIn } from '../../world/sessions';
import { nextId, type World } from '../../world/world';

const PATH = '/v1/ai/features';
const DELTA_MS = 60;
const TRANSCRIPT = 'See you on Friday at eight, by the harbour.';

/**
 * Keys must be in lower case, because words are lowered before they are looked up.
 */
const MISSPELLINGS = new Map([
  ['teh', 'the'],
  ['recieve', 'receive'],
  ['adress', 'address'],
  ['wich', 'which'],
  ['definately', 'definitely'],
]);

/** Keeps a capital at the start of a sentence. */
function correct(word: string): string {
  // "Teh" is looked up as "teh", gives "the" and comes back as "The". A word that is not in the
  // table stays as it is.
  const right = MISSPELLINGS.get(word.toLowerCase()) ?? word;
  return /^[A-Z]/.test(word) ? right.charAt(0).toUpperCase() + right.slice(1) : right;
}

const LANGUAGES = [
  { lang: 'en', name: 'English' },
  { lang: 'de', name: 'German' },
  { lang: 'es', name: 'Spanish' },
  { lang: 'fr', name: 'French' },
  { lang: 'it', name: 'Italian' },
  { lang: 'ja', name: 'Japanese' },
  { lang: 'ru', name: 'Russian' },
  { lang: 'uk', name: 'Ukrainian' },
];

/**
 * Matches one of the three words even inside a longer word, a code of two letters and two digits
 * with two to seven groups of four, or a run of 13 to 19 digits. The lookarounds keep a run of 20
 * digits from matching in part. There is no g flag, so test() keeps no position between calls.
 */
const SENSITIVE =
  /password|passport|confidential|\b[A-Z]{2}\d{2}(?: ?[A-Z0-9]{4}){2,7}\b|(?<!\d)\d{13,19}(?!\d)/i;

/**
 * Reports a wrong value through faults and still returns it. The cast converts nothing, so the
 * result is a File only if no fault was added.
 */
const recording: Check<File> = (value, name, faults) => {
  if (!(value instanceof File)) faults.push(`${name} must be a file`);
  return value as File;
};

/**
 * Form fields arrive as text or files, so even the switches are checked as text and not as
 * booleans.
 */
const VOICE = {
  audio: recording,
  model: filledText,
  detect_language: filledText,
  detect_entities: filledText,
  measurements: filledText,
  numerals: filledText,
  profanity_filter: filledText,
  punctuate: filledText,
} satisfies Shape;

/** Picks sentences of the text as the points of a summary. */
function keyPoints(content: string): string[] {
  // The lookbehind splits after the punctuation mark and leaves it with its sentence. At most
  // three sentences are kept.
  const sentences = content
    .trim()
    .split(/(?<=[.!?])\s+/)
    .slice(0, 3);
  // The opening tag travels with the first item and the closing tag comes alone, so the pieces
  // joined in order form one complete list.
  return [
    ...sentences.map((sentence, index) => `${index === 0 ? '<ul>' : ''}<li>${escapeHtml(sentence)}</li>`),
    '</ul>',
  ];
}

const pause = () => new Promise((resolve) => setTimeout(resolve, DELTA_MS));

export function addAiRoutes(app: App, world: World): void {
  app.post(`${PATH}/grammar-checker`, async (c) => {
    signedIn(c, world);
    // match() gives null for a text without letters, hence the empty list.
    const words = (await readBody(c, { text })).text.match(/[a-z]+/gi) ?? [];
    // The Set removes exact repeats only: "teh" twice is reported once, but "Teh" and "teh" are
    // two entries, each with its own capital.
    const wrong = [...new Set(words)].filter((word) => MISSPELLINGS.has(word.toLowerCase()));
    return c.json({
      result: wrong.map((word) => ({ incorrect: word, correct: correct(word) })),
    });
  });

  app.post(`${PATH}/security-helper`, async (c) => {
    signedIn(c, world);
    const body = await readBody(c, { text, subject: optional(filledText) });
    return c.json({ subject: SENSITIVE.test(body.subject ?? ''), message: SENSITIVE.test(body.text) });
  });

  app.get(`${PATH}/translator/languages`, (c) => {
    signedIn(c, world);
    return c.json({ result: LANGUAGES });
  });

  app.post(`${PATH}/translator`, async (c) => {
    const { user } = signedIn(c, world);
    const { to, mailbox, id } = await readBody(c, {
      from: optional(filledText),
      to: filledText,
      mailbox: filledText,
      id: int,
    });
    const message = getMessage(user, mailbox, id);
    if (message.encryptionType) refuse(400, 'Encrypted mail cannot be translated');
    const { origin } = new URL(c.req.url);
    // A message without HTML falls back to its plain text, escaped and wrapped in one paragraph,
    // so the marker below has a tag to follow.
    const html = fillHtml(message, origin).join('') || `<p>${escapeHtml(message.text)}</p>`;
    // Stands in for a translation by putting "[de] " after each opening paragraph tag when the
    // target is "de". The pattern allows attributes but does not match a pre tag. A function is
    // used because a "$" from the request would have a special meaning in a replacement string.
    return c.json({ result: { html: html.replace(/<p(?:\s[^>]*)?>/gi, (tag) => `${tag}[${to}] `) } });
  });

  app.post(`${PATH}/ttv`, async (c) => {
    const { user } = signedIn(c, world);
    const { mailbox, message } = await readBody(c, { mailbox: filledText, message: int });
    // Called only for its refusal when the message cannot be found; the speech does not depend on
    // the message.
    getMessage(user, mailbox, message);
    return c.body(Uint8Array.from(makeSpeech()), 200, { 'content-type': 'audio/mpeg' });
  });

  app.post(`${PATH}/stt/create`, async (c) => {
    signedIn(c, world);
    const form = await c.req.parseBody();
    // Only checks the form. The recording is not kept, and the transcript below is the same for
    // any recording.
    readRecord(form, VOICE);
    return c.json({ generation_id: nextId(world, 'speech') });
  });

  // The id is not looked up, so a generation is complete at the first request.
  app.get(`${PATH}/stt/:id`, (c) => {
    signedIn(c, world);
    const channels = [{ alternatives: [{ transcript: TRANSCRIPT }] }];
    return c.json({ status: 'completed', result: { results: { channels } } });
  });

  app.post(`${PATH}/summarizer`, async (c) => {
    signedIn(c, world);
    // Read before the stream starts. A bad body can then still be refused with a proper status,
    // which is no longer possible once events are sent.
    const points = keyPoints((await readBody(c, { text })).text);
    return streamSSE(c, async (stream) => {
      for (const delta of points) {
        await stream.writeSSE({ data: JSON.stringify({ type: 'response.output_text.delta', delta }) });
        await pause();
      }
      await stream.writeSSE({ data: JSON.stringify({ type: 'response.completed' }) });
      await stream.writeSSE({ data: '[DONE]' });
    });
  });

  app.post(`${PATH}/writing-assistant`, async (c) => {
    signedIn(c, world);
    const body = await readBody(c, { text, is_reply: bool });
    const opening = body.is_reply ? 'Thank you for your message.' : 'I hope you are well.';
    const letter = `<p>${opening}</p> <p>I am writing to you about our plans.</p> <p>Best regards</p>`;
    return streamSSE(c, async (stream) => {
      // Each piece is a word with the white space after it, such as "you ", so the pieces joined
      // together give the letter back unchanged.
      for (const delta of letter.match(/\S+\s*/g) ?? []) {
        await stream.writeSSE({ data: JSON.stringify({ delta }) });
        await pause();
      }
      await stream.writeSSE({ data: '[DONE]' });
    });
  });
}

import * as v from 'valibot';
import type { GrammarError } from '@/mail/ai/aiApi';

const occurrence = { id: v.string(), incorrect: v.string(), correct: v.nullable(v.string()) };

const GrammarMessageSchema = v.variant('type', [
  /** The places that are underlined now, in their order. */
  v.object({ type: v.literal('grammar-highlighted'), occurrences: v.array(v.object(occurrence)) }),
  /** The user wants to know about one of them. It ends above that point of the page. */
  v.object({ type: v.literal('grammar-click'), ...occurrence, x: v.number(), y: v.number() }),
]);

/** Not about the text, but about the mistakes in it. */
export type GrammarMessage = v.InferOutput<typeof GrammarMessageSchema>;

/**
 * What the editor's page and the application tell each other. Every text is a record of its own: a letter that looks
 * like a message is still a letter.
 */
const PageMessageSchema = v.variant('type', [
  /** The page listens, and is empty. */
  v.object({ type: v.literal('ready') }),
  /** The user changed the text. Each change has the next number, from 1 on. */
  v.object({ type: v.literal('content'), html: v.string(), change: v.number() }),
  /** Answers a "write" with the text as the page has it now. What is refused was written for a text that the user has changed since. */
  v.object({ type: v.literal('written'), isTaken: v.boolean(), html: v.string() }),
  /** Answers a "tell": every change that was made before it has been told. */
  v.object({ type: v.literal('told') }),
  v.object({ type: v.literal('focus'), focused: v.boolean() }),
]);

/** Page to application. */
export type PageMessage = v.InferOutput<typeof PageMessageSchema>;

export type GrammarOrder =
  | { type: 'highlight-grammar'; errors: readonly GrammarError[] }
  | { type: 'click-grammar'; id: string }
  | { type: 'apply-grammar'; id: string }
  | { type: 'dismiss-grammar'; id: string };

/** Application to page. */
export type PageOrder =
  | GrammarOrder
  /** Replaces the text, unless the user made a change after the one that is named. */
  | { type: 'write'; html: string; change: number }
  /** The user can take back the next text that is written. */
  | { type: 'offer-undo' }
  /** Asks for what the page hasn't told yet. */
  | { type: 'tell' }
  | { type: 'theme'; css: string }
  /** Pixels that stay free below the text. */
  | { type: 'spacing'; bottom: number }
  /** Shows this document below the text; an empty one is none. */
  | { type: 'quote'; html: string }
  /** Rules that show the pictures which the text names by their files. */
  | { type: 'pictures'; css: string }
  | { type: 'focus' }
  | { type: 'blur' };

/** Undefined for whatever is no message of ours. */
export function readPageMessage(text: string): PageMessage | GrammarMessage | undefined {
  try {
    const { success, output } = v.safeParse(
      v.union([PageMessageSchema, GrammarMessageSchema]),
      JSON.parse(text),
    );
    return success ? output : undefined;
  } catch {
    return undefined;
  }
}

import * as v from 'valibot';
import type { GrammarError } from '@/mail/ai/aiApi';

const occurrence = { id: v.string(), incorrect: v.string(), correct: v.nullable(v.string()) };

const GrammarMessageSchema = v.variant('type', [
  /** The mistakes that are underlined now, in the order of the text. */
  v.object({ type: v.literal('grammar-highlighted'), occurrences: v.array(v.object(occurrence)) }),
  /** The user pressed a mistake. `x` and `y` are the middle of its lower edge in the page. */
  v.object({ type: v.literal('grammar-click'), ...occurrence, x: v.number(), y: v.number() }),
]);

export type GrammarMessage = v.InferOutput<typeof GrammarMessageSchema>;

/**
 * The messages between the editor's page and the application. Each text is a field of a record, so a letter that looks
 * like one of these messages can't be taken for one.
 */
const PageMessageSchema = v.variant('type', [
  /** The page has loaded, still without a text. */
  v.object({ type: v.literal('ready') }),
  /** The user changed the text. Changes are numbered from 1. */
  v.object({ type: v.literal('content'), html: v.string(), change: v.number() }),
  /**
   * Answers "write" with the text that the page has now. `isTaken` is false if the user has typed since the change that
   * "write" named.
   */
  v.object({ type: v.literal('written'), isTaken: v.boolean(), html: v.string() }),
  /** Answers "tell": all earlier changes have been reported. */
  v.object({ type: v.literal('told') }),
  v.object({ type: v.literal('focus'), focused: v.boolean() }),
]);

/** From the page to the application. */
export type PageMessage = v.InferOutput<typeof PageMessageSchema>;

export type GrammarOrder =
  | { type: 'highlight-grammar'; errors: readonly GrammarError[] }
  | { type: 'click-grammar'; id: string }
  | { type: 'apply-grammar'; id: string }
  | { type: 'dismiss-grammar'; id: string };

/** From the application to the page. */
export type PageOrder =
  | GrammarOrder
  /** Replaces the text, unless the user has typed since `change`. */
  | { type: 'write'; html: string; change: number }
  /** Lets the user undo the next "write". */
  | { type: 'offer-undo' }
  /** Makes the page report typing that it has held back. */
  | { type: 'tell' }
  | { type: 'theme'; css: string }
  /** The height in pixels that stays free below the text. */
  | { type: 'spacing'; bottom: number }
  /** Shows this document below the text, or none if it is empty. */
  | { type: 'quote'; html: string }
  /** Styles that show the pictures which the text names by their attachments. */
  | { type: 'pictures'; css: string }
  | { type: 'focus' }
  | { type: 'blur' };

/** Returns undefined for anything that is no valid message of the editor's page. */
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

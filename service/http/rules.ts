import type { IncomingMessage } from 'node:http';

interface RuleWish {
  method?: string;
  /** A regular expression for path and query. */
  path?: string;
  times?: number;
  delayMs?: number;
  status?: number;
  body?: unknown;
  headers?: Record<string, string>;
  drop?: boolean;
  /** The request is carried out first. The rule changes only the answer. */
  after?: boolean;
  /** The request waits until the rule is deleted. */
  hold?: boolean;
  /** The connection stays open after the body, or after `cutAfter` bytes of it. */
  open?: boolean;
  noLength?: boolean;
  bytesPerSecond?: number;
  cutAfter?: number;
}

export interface Rule extends RuleWish {
  id: string;
  released: Promise<void>;
  release: () => void;
}

function pause(ms: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, ms));
}

export async function waitFor(rule: Rule): Promise<void> {
  if (rule.delayMs) await pause(rule.delayMs);
  if (rule.hold) await rule.released;
}

export function replacesWork(rule: Rule): boolean {
  return rule.status !== undefined || rule.body !== undefined || rule.drop === true;
}

export function shapesAnswer(rule: Rule): boolean {
  return Boolean(rule.open || rule.noLength || rule.bytesPerSecond || rule.cutAfter !== undefined);
}

/**
 * Faults that tests order for the next matching requests. Of several matching rules, the oldest one with repeats left
 * applies.
 */
export class Rules {
  #rules: (Rule & { left: number; pattern: RegExp })[] = [];
  #count = 0;

  add(wish: RuleWish): Rule {
    const pattern = new RegExp(wish.path ?? '');
    let release = () => {};
    const released = new Promise<void>((resolve) => {
      release = resolve;
    });
    this.#count += 1;
    const rule = {
      ...wish,
      id: `rule_${this.#count}`,
      released,
      release,
      left: wish.times ?? Number.POSITIVE_INFINITY,
      pattern,
    };
    this.#rules.push(rule);
    return rule;
  }

  take(incoming: IncomingMessage): Rule | null {
    const rule = this.#rules.find(
      ({ left, method, pattern }) =>
        left > 0 &&
        (method === undefined || method.toUpperCase() === incoming.method) &&
        pattern.test(incoming.url ?? ''),
    );
    if (!rule) return null;
    rule.left -= 1;
    return rule;
  }

  delete(id: string): boolean {
    const rule = this.#rules.find((candidate) => candidate.id === id);
    rule?.release();
    this.#rules = this.#rules.filter((candidate) => candidate !== rule);
    return rule !== undefined;
  }

  clear(): void {
    for (const rule of this.#rules) rule.release();
    this.#rules = [];
  }
}

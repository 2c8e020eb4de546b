/*
 * Lets code below a route end a request by throwing. `refuseFields` and `notFound` go through
 * `refuse`, whose return type `never` tells TypeScript that nothing after the call runs.
 */
import type { ContentfulStatusCode } from 'hono/utils/http-status';

interface RefusalDetails {
  code?: string;
  /** Seconds. */
  retry_after?: number;
  details?: string[];
  challenge?: unknown;
}

/** An answer that is no success. Thrown anywhere below a route, it becomes the answer's body. */
export class Refusal extends Error {
  constructor(
    readonly status: ContentfulStatusCode,
    readonly sentence: string,
    readonly more: RefusalDetails = {},
  ) {
    super(sentence);
  }

  /**
   * `refuseFields(['to is required'])` gives status 400 and a body with `error`, `message` and
   * `details`.
   */
  get body() {
    return { error: this.sentence, message: this.sentence, ...this.more };
  }
}

export function refuse(status: ContentfulStatusCode, sentence: string, more?: RefusalDetails): never {
  throw new Refusal(status, sentence, more);
}

export function refuseFields(details: string[]): never {
  refuse(400, 'Input validation failed', { details });
}

export function notFound(sentence = 'Not found'): never {
  refuse(404, sentence);
}

interface Due {
  at: number;
  run: () => void;
}

const LONGEST_TIMER_MS = 2 ** 31 - 1;

/**
 * The clock for the expiry of codes, tokens and locks, and for delayed sending. Tests move it forward. It then runs
 * everything that has become due, in order.
 */
export class Clock {
  #offsetMs = 0;
  #due = new Set<Due>();
  #timer: NodeJS.Timeout | undefined;

  now(): number {
    return Date.now() + this.#offsetMs;
  }

  /** Runs something at a time of this clock. Returns the cancellation. */
  at(time: number, run: () => void): () => void {
    const due = { at: time, run };
    this.#due.add(due);
    this.#arm();
    return () => {
      this.#due.delete(due);
      this.#arm();
    };
  }

  advance(ms: number): void {
    this.#offsetMs += ms;
    this.#runDue();
  }

  reset(): void {
    this.#offsetMs = 0;
    this.#due.clear();
    clearTimeout(this.#timer);
  }

  #next(): Due | undefined {
    let next: Due | undefined;
    for (const due of this.#due) if (!next || due.at < next.at) next = due;
    return next;
  }

  #arm(): void {
    clearTimeout(this.#timer);
    const next = this.#next();
    if (!next) return;
    const wait = Math.min(Math.max(0, next.at - this.now()), LONGEST_TIMER_MS);
    this.#timer = setTimeout(() => this.#runDue(), wait);
  }

  #runDue(): void {
    for (let next = this.#next(); next && next.at <= this.now(); next = this.#next()) {
      this.#due.delete(next);
      next.run();
    }
    this.#arm();
  }
}

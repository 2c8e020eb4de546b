/** A phone's screens keep their layout by themselves. */
export function keepCoveredLayout(_screen: unknown, _isCovered: boolean): void {}

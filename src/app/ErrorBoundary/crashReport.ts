const LONGEST_STACK = 1000;

/** What a failure of the screens tells of itself. Anything can be thrown, so nothing is taken for granted. */
export function describeCrash(error: unknown, componentStack: string | null | undefined) {
  const { message, stack } = (error ?? {}) as { message?: unknown; stack?: unknown };
  return {
    message: typeof message === 'string' && message !== '' ? message : 'unknown',
    stack: typeof stack === 'string' ? stack.slice(0, LONGEST_STACK) : '',
    componentStack: componentStack?.slice(0, LONGEST_STACK) ?? '',
  };
}

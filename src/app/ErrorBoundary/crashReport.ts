const LONGEST_STACK = 1000;

/** Describes an error of the rendering for the report. Any value can be thrown, so all its properties are checked. */
export function describeCrash(error: unknown, componentStack: string | null | undefined) {
  const { message, stack } = (error ?? {}) as { message?: unknown; stack?: unknown };
  return {
    message: typeof message === 'string' && message !== '' ? message : 'unknown',
    stack: typeof stack === 'string' ? stack.slice(0, LONGEST_STACK) : '',
    componentStack: componentStack?.slice(0, LONGEST_STACK) ?? '',
  };
}

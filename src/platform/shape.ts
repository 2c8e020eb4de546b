/**
 * Tells whether a stored value holds what its type says. One text that is a number can take the first screen away, and would
 * do so at every start. Thousands of records are checked before the first picture: these checks copy nothing.
 */
export type Shape = (value: unknown) => boolean;

export const text: Shape = (value) => typeof value === 'string';
export const number: Shape = (value) => typeof value === 'number';

/** Any of the fields may be missing, and others may hold what they like. */
export function record<Value>(fields: { [Name in keyof Value]?: Shape }): Shape {
  const names = Object.keys(fields);
  const shapes = Object.values<Shape | undefined>(fields);
  return (value) => {
    if (typeof value !== 'object' || value === null) return false;
    const held = value as Record<string, unknown>;
    return names.every((name, index) => held[name] === undefined || shapes[index]?.(held[name]));
  };
}

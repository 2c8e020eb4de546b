/**
 * Checks whether a stored value matches its type. A number where a text is expected could crash the first screen at
 * every start. Thousands of records are checked before the first screen shows, so these checks copy nothing.
 */
type Shape = (value: unknown) => boolean;

export const text: Shape = (value) => typeof value === 'string';
export const number: Shape = (value) => typeof value === 'number';

/** Each field may be missing. Other fields are not checked. */
export function record<Value>(fields: { [Name in keyof Value]?: Shape }): Shape {
  const names = Object.keys(fields);
  const shapes = Object.values<Shape | undefined>(fields);
  return (value) => {
    if (typeof value !== 'object' || value === null) return false;
    const held = value as Record<string, unknown>;
    return names.every((name, index) => held[name] === undefined || shapes[index]?.(held[name]));
  };
}

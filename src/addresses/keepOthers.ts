/**
 * The service replaces these records as a whole. Of `written`, this keeps what the user has changed since `opened`. All
 * other fields become what the service holds now, because another device may have changed them meanwhile.
 */
export function keepOthers<Fields extends object>(written: Fields, opened: Fields, held: Fields): Fields {
  const names = Object.keys(written) as (keyof Fields)[];
  const isUntouched = (name: keyof Fields) =>
    JSON.stringify(written[name]) === JSON.stringify(opened[name]) && held[name] !== undefined;
  const others = names.filter(isUntouched).map((name) => [name, held[name]]);
  return { ...written, ...Object.fromEntries(others) };
}

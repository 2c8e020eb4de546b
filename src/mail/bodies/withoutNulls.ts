/**
 * The service may write null where it has nothing to say. Whoever reads mail expects that to be missing: one letter from
 * somebody without a name would otherwise take the whole screen away. What holds none stays the same object.
 */
export function withoutNulls<Value>(value: Value): Value {
  if (typeof value !== 'object' || value === null) return value;
  const fields = Object.entries(value);
  const kept = fields.flatMap(([name, field]) =>
    field === null ? [] : [[name, withoutNulls(field)] as const],
  );
  if (kept.length === fields.length && kept.every(([, field], index) => field === fields[index]![1])) {
    return value;
  }
  return (Array.isArray(value) ? kept.map(([, field]) => field) : Object.fromEntries(kept)) as Value;
}

import { expect, test } from 'vitest';
import type { FormSchema } from '../formSchema';

export type Case = [field: string, values: Record<string, unknown>, message: string | null];

/** Each case is checked alone and within the whole record: both must say the same. */
export function check(schema: unknown, cases: Case[], context?: object) {
  const { validate, validateField } = schema as FormSchema<string, object>;
  test.each(cases)('%s of %j: %s', (field, values, message) => {
    expect(validateField(field, values, context)).toBe(message);
    expect(validate(values, context)[field] ?? null).toBe(message);
  });
}

import { expect, test } from 'vitest';
import type { FormSchema } from '../formSchema';

type Case = [field: string, values: Record<string, unknown>, message: string | null];

/** Checks each case both as a single field and within the whole form. Both must give the same message. */
export function check(schema: unknown, cases: Case[], context?: object) {
  const { validate, validateField } = schema as FormSchema<string, object>;
  test.each(cases)('%s of %j: %s', (field, values, message) => {
    expect(validateField(field, values, context)).toBe(message);
    expect(validate(values, context)[field] ?? null).toBe(message);
  });
}

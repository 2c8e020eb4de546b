type Values = Readonly<Record<string, unknown>>;

/** One condition for a field's text, with the message for a text that doesn't meet it. */
export interface Rule {
  message: string;
  passes: (text: string, values: Values) => boolean;
  /** A missing value breaks only this rule. A field without such a rule accepts it. */
  isRequired?: boolean;
}

/** The rules of a field. They may depend on the other values, such as the wizard's step. */
type FieldRules<Context> = (values: Values, context: Context | undefined) => readonly Rule[];

export interface FormSchema<Field extends string, Context> {
  /** Returns one message for each invalid field. */
  validate: (
    values: { readonly [Name in Field]?: unknown },
    context?: Context,
  ) => Partial<Record<Field, string>>;
  /** Returns the field's first message, or null. The other values matter only to rules that compare fields. */
  validateField: (
    field: Field,
    values: { readonly [Name in Field]?: unknown },
    context?: Context,
  ) => string | null;
}

export function createFormSchema<Field extends string, Context = never>(
  fields: Record<Field, FieldRules<Context>>,
): FormSchema<Field, Context> {
  const validateField: FormSchema<Field, Context>['validateField'] = (field, values, context) => {
    const value: unknown = values[field];
    const rules = fields[field](values, context);
    const isMissing = value === undefined || value === null;
    const failing = rules.find((rule) => (isMissing ? rule.isRequired : !rule.passes(String(value), values)));
    return failing?.message ?? null;
  };
  return {
    validateField,
    validate: (values, context) => {
      const errors: Partial<Record<Field, string>> = {};
      for (const field of Object.keys(fields) as Field[]) {
        const message = validateField(field, values, context);
        if (message !== null) errors[field] = message;
      }
      return errors;
    },
  };
}

export const always =
  (...rules: Rule[]) =>
  () =>
    rules;

export const atStep =
  (step: string, ...rules: Rule[]) =>
  (values: Values) =>
    values.step === step ? rules : [];

/** The rules check the trimmed text. */
export const trimmed = (...rules: Rule[]): Rule[] =>
  rules.map((rule) => ({ ...rule, passes: (text, values) => rule.passes(text.trim(), values) }));

export const required = (message: string): Rule => ({
  message,
  isRequired: true,
  passes: (text) => text !== '',
});
export const minLength = (length: number, message: string): Rule => ({
  message,
  passes: (text) => text.length >= length,
});
export const maxLength = (length: number, message: string): Rule => ({
  message,
  passes: (text) => text.length <= length,
});
export const matches = (pattern: RegExp, message: string): Rule => ({
  message,
  passes: (text) => pattern.test(text),
});
export const without = (pattern: RegExp, message: string): Rule => ({
  message,
  passes: (text) => !pattern.test(text),
});
export const oneOf = (options: readonly string[]): Rule => ({
  message: `Must be one of: ${options.join(', ')}`,
  passes: (text) => options.includes(text),
});

export { SearchInput } from './SearchInput';
export { type FieldErrors, useForm } from './useForm';

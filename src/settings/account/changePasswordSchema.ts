import { always, createFormSchema, matches, minLength, required } from '@/auth/schemas/formSchema';

export const ChangePasswordSchema = createFormSchema({
  currentPassword: always(required('Current password is required')),
  newPassword: always(
    minLength(8, 'Password is too short'),
    required('Password is required!'),
    matches(/\d/, 'Please add at least one number'),
    matches(/[a-z]/i, 'Please add at least one letter'),
    matches(/[!#$%&*@^A-Z]/, 'Please add at least one special symbol or uppercase'),
  ),
});

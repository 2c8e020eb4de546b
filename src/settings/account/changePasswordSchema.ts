/*
 * Validates the two fields of the password change; the new password follows the shared rules with
 * this form's own messages.
 */
import { newPassword } from '@/auth/schemas/commonRules';
import { always, createFormSchema, required } from '@/auth/schemas/formSchema';

export const ChangePasswordSchema = createFormSchema({
  currentPassword: always(required('Current password is required')),
  newPassword: always(
    ...newPassword('Password is required!', 'Please add at least one special symbol or uppercase'),
  ),
});

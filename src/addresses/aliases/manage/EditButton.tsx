/*
 * Header button that starts editing and, once editing, saves; a pending save disables it against a
 * second press.
 */
import { GlassTextButton } from '@/ui/glass';
import type { AliasEditor } from './useAliasEditor';

export function EditButton({ isEditing, form, pressPill }: AliasEditor) {
  return (
    <GlassTextButton disabled={form.isPending} onPress={pressPill} title={isEditing ? 'Save' : 'Edit'} />
  );
}

import type { ReactNode, Ref, RefObject } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

type SheetRef = RefObject<BottomSheetHandle | null>;

interface DefaultSignatureConfirmationSheetProps {
  ref: SheetRef;
  currentDefaultName: string;
  onConfirm: () => void;
}

export function DefaultSignatureConfirmationSheet({
  ref,
  currentDefaultName,
  onConfirm,
}: DefaultSignatureConfirmationSheetProps) {
  const close = () => void ref.current?.dismiss();
  const confirm = () => {
    onConfirm();
    close();
  };
  return (
    <ConfirmationSheet
      ref={ref}
      description={`"${currentDefaultName}" is currently your default signature. Only one default signature can be active at a time.`}
      title="Make this signature default?"
    >
      <Button fullWidth onPress={confirm} title="Make default" />
      <Button fullWidth onPress={close} title="Cancel" variant="text" />
    </ConfirmationSheet>
  );
}

interface DeleteSignatureConfirmationSheetProps {
  ref: SheetRef;
  isDeleting: boolean;
  onConfirm: () => void;
}

/** Stays until the service has answered. */
export function DeleteSignatureConfirmationSheet({
  ref,
  isDeleting,
  onConfirm,
}: DeleteSignatureConfirmationSheetProps) {
  return (
    <ConfirmationSheet
      ref={ref}
      description="This action cannot be undone. The signature will no longer appear when composing emails."
      isHeld={isDeleting}
      title="Delete signature"
    >
      <Button
        disabled={isDeleting}
        fullWidth
        onPress={() => void ref.current?.dismiss()}
        title="Keep signature"
      />
      <Button fullWidth loading={isDeleting} onPress={onConfirm} title="Delete" variant="text" />
    </ConfirmationSheet>
  );
}

interface ConfirmationSheetProps {
  ref: Ref<BottomSheetHandle>;
  title: string;
  description: string;
  isHeld?: boolean;
  children: ReactNode;
}

function ConfirmationSheet({ ref, title, description, isHeld = false, children }: ConfirmationSheetProps) {
  const { colors } = useTheme();
  return (
    <BottomSheetComponent
      ref={ref}
      accessibilityLabel={title}
      detents={AS_HIGH_AS_CONTENT}
      dismissible={!isHeld}
      draggable={!isHeld}
    >
      <View style={styles.content}>
        <Typography accessibilityRole="header" font="secondary" variant="h3" weight="700">
          {title}
        </Typography>
        <Typography color={colors.textSecondary} style={styles.description}>
          {description}
        </Typography>
        {children}
      </View>
    </BottomSheetComponent>
  );
}

const styles = StyleSheet.create({
  content: { gap: 8, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
  description: { marginBottom: 16 },
});

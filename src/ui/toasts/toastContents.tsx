/*
 * Draws the insides of the toasts that carry a ready message: a card with a coloured sign, the
 * text and at most two buttons. The components keep no state and know no ids or timers. They only
 * pass on the callbacks they are given, which `showToasts` ties to the presenter.
 */
import { Glyph, type GlyphName } from '../icons';
import { type ThemeColors, useTheme } from '../theme';
import { ToastActionButton, ToastButtons, ToastCard, ToastCloseButton, ToastMessage } from './ToastCard';

interface ToastContentProps {
  message: string;
  onClose: () => void;
}

/**
 * With `as const satisfies` the keys stay exact, so an unknown sign doesn't compile, while glyphs
 * and colours are still checked against the icon set and the theme.
 */
const SIGNS = {
  positive: { glyph: 'check-circle', color: 'statusSnackbarSuccess' },
  limit: { glyph: 'attention-circle', color: 'statusErrorMessage' },
  info: { glyph: 'info-circle', color: 'iconSecondary' },
  copy: { glyph: 'copy', color: 'iconSecondary' },
} as const satisfies Record<string, { glyph: GlyphName; color: keyof ThemeColors }>;

export function ToastSign({ sign }: { sign: keyof typeof SIGNS }) {
  const { colors } = useTheme();
  // The table names a theme colour instead of holding its value, so `limit` takes whatever
  // `statusErrorMessage` is in the current theme.
  const { glyph, color } = SIGNS[sign];
  return <Glyph name={glyph} size={24} color={colors[color]} />;
}

export function SuccessToast({ message, onClose }: ToastContentProps) {
  return (
    <ToastCard>
      <ToastSign sign="positive" />
      <ToastMessage>{message}</ToastMessage>
      <ToastCloseButton onPress={onClose} />
    </ToastCard>
  );
}

export function ErrorToast({ message, onClose }: ToastContentProps) {
  return (
    <ToastCard>
      <ToastSign sign="limit" />
      <ToastMessage>{message}</ToastMessage>
      <ToastCloseButton onPress={onClose} />
    </ToastCard>
  );
}

export function InfoToast({ message, onClose }: ToastContentProps) {
  return (
    <ToastCard>
      <ToastSign sign="info" />
      <ToastMessage>{message}</ToastMessage>
      <ToastCloseButton onPress={onClose} />
    </ToastCard>
  );
}

interface ActionToastProps extends ToastContentProps {
  label: string;
  onPress: () => void;
}

/**
 * Pressing the action doesn't close the toast from here: `onPress` has to do that, as the one from
 * `showActionToast` does before it runs the action.
 */
export function ActionToast({ message, label, onPress, onClose }: ActionToastProps) {
  return (
    <ToastCard>
      <ToastSign sign="info" />
      <ToastMessage>{message}</ToastMessage>
      <ToastButtons>
        <ToastActionButton label={label} onPress={onPress} />
        <ToastCloseButton onPress={onClose} />
      </ToastButtons>
    </ToastCard>
  );
}

export function CopyToast({ message, onClose }: ToastContentProps) {
  return (
    <ToastCard margins={16} isLight>
      <ToastSign sign="copy" />
      <ToastMessage>{message}</ToastMessage>
      <ToastCloseButton onPress={onClose} />
    </ToastCard>
  );
}

/**
 * Without a close button, it goes by its time, a swipe or the next toast.
 */
export function MessageSentToast({ message, onViewPress }: { message: string; onViewPress?: () => void }) {
  return (
    <ToastCard>
      <ToastSign sign="positive" />
      <ToastMessage>{message}</ToastMessage>
      {onViewPress && <ToastActionButton label="View" onPress={onViewPress} />}
    </ToastCard>
  );
}

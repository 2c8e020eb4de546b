/*
 * Holds the look of each button variant and size as plain data, which `Button` turns into styles.
 * Variants name theme colours instead of containing them, so one table serves every theme.
 */
import type { ColorName } from '../theme/colorTokens';

export type ButtonVariant = 'primary' | 'send' | 'secondary' | 'outlined' | 'text' | 'danger' | 'dangerText';
export type ButtonSize = 'large' | 'medium' | 'small';

interface VariantLook {
  /**
   * Without a fill the button is transparent.
   */
  fill?: ColorName;
  /**
   * Without a border no border width is set either.
   */
  border?: ColorName;
  /** The colour of the label and the spinner. */
  ink: ColorName;
}

/**
 * The `Record` type makes the compiler reject a new variant until it has an entry here.
 */
export const BUTTON_VARIANTS: Record<ButtonVariant, VariantLook> = {
  primary: { fill: 'buttonPrimary', ink: 'buttonPrimaryText' },
  send: { fill: 'buttonSend', ink: 'buttonSendText' },
  secondary: { ink: 'gray100' },
  outlined: { border: 'borderActiveStroke', ink: 'textPrimary' },
  text: { ink: 'purple500' },
  danger: { fill: 'staticRed', ink: 'staticWhite' },
  dangerText: { ink: 'statusErrorMessage' },
};

/** All sizes have the same height. */
export const BUTTON_SIZES: Record<
  ButtonSize,
  { paddingHorizontal: number; paddingVertical: number; fontSize: number }
> = {
  large: { paddingHorizontal: 20, paddingVertical: 16, fontSize: 17 },
  medium: { paddingHorizontal: 16, paddingVertical: 10, fontSize: 16 },
  small: { paddingHorizontal: 12, paddingVertical: 6, fontSize: 14 },
};

/*
 * Picks a field's frame colours from whether it can be edited, has an error or is focused. The
 * focus is known only through the returned handlers, so the field must attach them; they pass each
 * event on.
 */
import { useState } from 'react';
import type { TextInputProps } from 'react-native';
import { useTheme } from '../theme';

interface FieldState extends Pick<TextInputProps, 'editable' | 'onFocus' | 'onBlur'> {
  error?: string;
}

/** The colours of a field's frame in its present state, and the handlers that track its focus. */
export function useFieldLook({ editable = true, error, onFocus, onBlur }: FieldState) {
  const { colors } = useTheme();
  const [isFocused, setFocused] = useState(false);
  // The first match wins: a disabled field shows neither error nor focus, and an error outranks
  // the focus colour.
  const borderColor = !editable
    ? colors.borderDividerInSettings
    : error
      ? colors.statusErrorMessage
      : isFocused
        ? colors.borderActiveStroke
        : colors.borderDividerInSettings;
  const focusHandlers: Pick<TextInputProps, 'onFocus' | 'onBlur'> = {
    onFocus: (event) => {
      setFocused(true);
      onFocus?.(event);
    },
    onBlur: (event) => {
      setFocused(false);
      onBlur?.(event);
    },
  };
  return {
    frame: { borderColor, backgroundColor: editable ? colors.bgSurface : colors.bgSurfaceHovered },
    focusHandlers,
  };
}

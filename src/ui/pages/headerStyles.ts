import type { ViewStyle } from 'react-native';

/** The bar behind a settings header, with its content below the system's status bar. */
export const headerBar = (topInset: number): ViewStyle => ({
  borderBottomLeftRadius: 20,
  borderBottomRightRadius: 20,
  paddingBottom: 12,
  paddingHorizontal: 16,
  paddingTop: topInset + 8,
});

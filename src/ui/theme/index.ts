export type { ThemeColors } from './colorTokens';
export { ThemeProvider } from './ThemeProvider';
export { getUnchosenColor } from './unchosenColor';
export { useTheme } from './useTheme';

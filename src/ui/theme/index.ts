export type { ThemeColors } from './colorTokens';
export { ThemeProvider } from './ThemeProvider';
export { useTheme } from './useTheme';

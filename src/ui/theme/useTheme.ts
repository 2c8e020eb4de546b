/*
 * Gives a component the nearest provider's theme, and throws where there is none.
 */
import { useContext } from 'react';
import { ThemeContext } from './ThemeProvider';

export function useTheme(): ThemeContext {
  const theme = useContext(ThemeContext);
  if (!theme) throw new Error('useTheme must be used within a ThemeProvider');
  return theme;
}

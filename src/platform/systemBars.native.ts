import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'react-native';

/** The bars are transparent, so only their icons have a colour. */
export function setSystemBarsContent(content: 'light' | 'dark', _background: string): void {
  StatusBar.setBarStyle(content === 'light' ? 'light-content' : 'dark-content');
  // The library ignores a value that didn't change, but after a change of the display size the window is new. So the
  // other style is set first.
  NavigationBar.setStyle(content === 'light' ? 'dark' : 'light');
  NavigationBar.setStyle(content);
}

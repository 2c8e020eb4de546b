import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'react-native';

/** The bars lie over the application, so only their content has a colour. */
export function setSystemBarsContent(content: 'light' | 'dark', _background: string): void {
  StatusBar.setBarStyle(content === 'light' ? 'light-content' : 'dark-content');
  // Only changes are passed on, but the window may be a new one: the phone makes another for another display size.
  NavigationBar.setStyle(content === 'light' ? 'dark' : 'light');
  NavigationBar.setStyle(content);
}

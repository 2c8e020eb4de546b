import { NavigationBar } from 'expo-navigation-bar';
import { StatusBar } from 'react-native';

/** The bars lie over the application, so only their content has a colour. */
export function setSystemBarsContent(content: 'light' | 'dark', _background: string): void {
  StatusBar.setBarStyle(content === 'light' ? 'light-content' : 'dark-content');
  NavigationBar.setStyle(content);
}

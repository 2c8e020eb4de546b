import { StyleSheet, View } from 'react-native';
import type { MailboxTabBarTheme } from '../types';
import { TAB_BAR_HEIGHT } from './MailboxTabBar';

/** Keeps the place of the tab bar until the folders are known. */
export function MailboxTabBarSkeleton({ theme }: { theme: MailboxTabBarTheme }) {
  return <View style={[styles.bar, { backgroundColor: theme.tabBarColor }]} />;
}

const styles = StyleSheet.create({
  bar: { height: TAB_BAR_HEIGHT, borderRadius: TAB_BAR_HEIGHT / 2, pointerEvents: 'none' },
});

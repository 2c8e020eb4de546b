import { View } from 'react-native';
import type { MailboxTabBarTheme } from '../types';

export function MailboxTabBarSkeleton({ theme }: { theme: MailboxTabBarTheme }) {
  return <View style={{ height: 40, borderRadius: 20, backgroundColor: theme.tabBarColor }} />;
}

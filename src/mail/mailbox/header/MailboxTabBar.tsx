import { Pressable, ScrollView } from 'react-native';
import { Typography } from '@/ui/typography';
import type { MailboxTabBarProps } from '../types';

export function MailboxTabBar({ tabs, activeIndex, disabled, onTabPress, theme, style }: MailboxTabBarProps) {
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={[{ height: 40, backgroundColor: theme.tabBarColor, borderRadius: 20 }, style]}
    >
      {tabs.map(({ id, title }, index) => (
        <Pressable
          key={id}
          accessibilityRole="tab"
          accessibilityState={{ selected: index === activeIndex, disabled }}
          disabled={disabled}
          onPress={() => onTabPress(id, index)}
          style={{ height: 40, justifyContent: 'center', paddingHorizontal: 16 }}
        >
          <Typography
            variant="body2"
            color={index === activeIndex ? theme.activeTextColor : theme.inactiveTextColor}
          >
            {title}
          </Typography>
        </Pressable>
      ))}
    </ScrollView>
  );
}

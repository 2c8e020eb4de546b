import { memo } from 'react';
import { Pressable, View } from 'react-native';
import { getFolderDisplayName } from '@/mail/store/folderModel';
import { Avatar } from '@/ui/avatar';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { HeaderProps } from '../types';

export const Header = memo(function Header(props: HeaderProps) {
  const { colors } = useTheme();
  const { paddingTop, mailboxName, mailboxTotal, userName, renderTabBar } = props;
  return (
    <View style={{ paddingTop: paddingTop + 6, paddingHorizontal: 16, backgroundColor: colors.bgSurface }}>
      <View style={{ height: 40 }}>{renderTabBar()}</View>
      <View style={{ height: 42, marginVertical: 14, flexDirection: 'row', alignItems: 'center' }}>
        <Pressable accessibilityRole="button" onPress={props.onTitlePress} style={{ flex: 1 }}>
          <Typography variant="title" weight="700" font="secondary" numberOfLines={1}>
            {getFolderDisplayName(mailboxName)} {mailboxTotal > 0 && mailboxTotal}
          </Typography>
        </Pressable>
        <Pressable accessibilityRole="button" accessibilityLabel="Profile" onPress={props.onProfilePress}>
          <Avatar name={userName} />
        </Pressable>
      </View>
    </View>
  );
});

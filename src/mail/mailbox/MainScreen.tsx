import { useNavigation } from '@react-navigation/native';
import { FlashList } from '@shopify/flash-list';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useGetMessagesQuery } from '@/api/layers/messageApi';
import { Paths } from '@/app/navigation/paths';
import { useAppSelector } from '@/app/storeHooks';
import { useTheme } from '@/ui/theme';
import { Header } from './header/Header';
import { normalizeEmailItem } from './rows/emailListItem';
import { MailRowItem } from './rows/MailRowItem';
import { BottomToolbar } from './toolbar/BottomToolbar';
import { getBottomToolbarInset } from './toolbar/toolbarGeometry';

const nothing = () => {};

export function Main() {
  const navigation = useNavigation();
  const insets = useSafeAreaInsets();
  const { colors } = useTheme();
  const folder = useAppSelector((state) => state.mailbox.selected);
  const rows = useAppSelector((state) => state.message.data.results);
  const aliases = useAppSelector((state) => state.alias.data);
  const user = useAppSelector((state) => state.user.data);
  useGetMessagesQuery({ mailbox: folder?.id ?? '', params: '' }, { skip: !folder });
  return (
    <View style={{ flex: 1, backgroundColor: colors.bgSurface }}>
      <Header
        paddingTop={insets.top}
        isSelectionMode={false}
        selectedCount={0}
        totalCount={rows.length}
        onCancelSelection={nothing}
        onSelectAll={nothing}
        mailboxName={folder?.path ?? ''}
        mailboxTotal={folder?.unseen ?? 0}
        isTitlePending={!folder}
        onTitlePress={() => navigation.navigate(Paths.Folders)}
        onProfilePress={nothing}
        isSearchMode={false}
        userName={user?.name ?? 'User'}
        renderTabBar={() => null}
      />
      <FlashList
        data={rows}
        keyExtractor={({ id }) => String(id)}
        contentContainerStyle={{ paddingBottom: getBottomToolbarInset(insets.bottom) }}
        renderItem={({ item }) => {
          const email = normalizeEmailItem({ aliases, message: item, userAddress: user?.address });
          return email && <MailRowItem {...email} />;
        }}
      />
      <BottomToolbar
        isSelectionMode={false}
        isSearchMode={false}
        searchText=""
        hasUnreadEmails={false}
        hasStarredEmails={false}
        onFilterPress={nothing}
        onSearchPress={nothing}
        onComposePress={() => navigation.navigate(Paths.Composer, { mode: 'new' })}
        onSearchTextChange={nothing}
        onSearchSubmit={nothing}
        onSearchCancel={nothing}
        onUnreadPress={nothing}
        onStarPress={nothing}
        onMoveToPress={nothing}
        onTrashPress={nothing}
      />
    </View>
  );
}

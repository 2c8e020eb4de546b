import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Button } from '@/ui/controls';
import type { BottomToolbarProps } from '../types';
import { getAndroidToolbarGeometry } from './toolbarGeometry';

export function BottomToolbar({ onFilterPress, onSearchPress, onComposePress }: BottomToolbarProps) {
  const { navBarClearance, navGap } = getAndroidToolbarGeometry(useSafeAreaInsets().bottom);
  return (
    <View
      style={{
        position: 'absolute',
        bottom: navBarClearance + navGap,
        left: 16,
        right: 16,
        flexDirection: 'row',
        gap: 12,
        pointerEvents: 'box-none',
      }}
    >
      <Button title="Filter" onPress={onFilterPress} />
      <Button title="Search" onPress={onSearchPress} />
      <Button title="Compose" onPress={onComposePress} />
    </View>
  );
}

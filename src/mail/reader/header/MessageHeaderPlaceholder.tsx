/*
 * Draws grey blocks in the layout of the header until the message is there. The avatar block is 48
 * high with 12 below it, 60 in all like the avatar column of the real header, so that the content
 * underneath moves little when the two are exchanged.
 */
import { StyleSheet, View } from 'react-native';
import { Skeleton } from '@/ui/controls';

export function MessageHeaderPlaceholder({ hideActions }: { hideActions: boolean }) {
  return (
    <View style={styles.row}>
      <Skeleton loading width={48} height={48} style={styles.avatar} />
      <View style={styles.about}>
        <View style={styles.nameRow}>
          <View style={styles.name}>
            <Skeleton loading width="40%" height={20} />
          </View>
          {!hideActions && (
            <View style={styles.actions}>
              <Skeleton loading width={60} height={16} />
              <Skeleton loading width={24} height={24} style={styles.action} />
              <Skeleton loading width={24} height={24} style={styles.action} />
            </View>
          )}
        </View>
        <Skeleton loading width="60%" height={16} />
      </View>
    </View>
  );
}

/**
 * Each round block has a radius of half its side: 24 for 48, and 12 for 24. The avatar's side must
 * follow `SIZE` in `SenderAvatar`.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', paddingBottom: 12 },
  avatar: { borderRadius: 24 },
  about: { flex: 1, marginLeft: 12 },
  nameRow: { flexDirection: 'row', justifyContent: 'space-between' },
  name: { flex: 1, marginBottom: 4 },
  actions: { flexDirection: 'row' },
  action: { borderRadius: 12, marginLeft: 8 },
});

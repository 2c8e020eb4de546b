import { View } from 'react-native';
import { Skeleton } from '@/ui/controls';

const LINES = ['100%', '85%', '70%', '95%', '60%', '80%', '90%'] as const;

/** Stands where the letter will be. */
export function LetterPlaceholder() {
  return (
    <View accessible accessibilityRole="progressbar" accessibilityLabel="Loading message" style={{ gap: 12 }}>
      {LINES.map((width) => (
        <Skeleton key={width} loading width={width} height={20} />
      ))}
    </View>
  );
}

import { StyleSheet, View, type ViewProps } from 'react-native';
import { GestureDetector, type PanGesture } from 'react-native-gesture-handler';
import { Icon } from '@/ui/icons';
import { useTheme } from '@/ui/theme';

interface DragHandleProps {
  name: string;
  /** From 0. */
  position: number;
  count: number;
  gesture: PanGesture;
  onStep: (slots: number) => void;
}

const ACTIONS = [{ name: 'increment' }, { name: 'decrement' }];

/**
 * Moves a row of the list: by dragging, by the arrow keys, or by a screen reader, for which it is an adjustable value.
 */
export function DragHandle({ name, position, count, gesture, onStep }: DragHandleProps) {
  const { colors } = useTheme();
  // Key events exist in the browser only, and the types describe the phone.
  const keys = {
    onKeyDown: (event: Pick<KeyboardEvent, 'key' | 'preventDefault'>) => {
      if (event.key !== 'ArrowUp' && event.key !== 'ArrowDown') return;
      event.preventDefault();
      onStep(event.key === 'ArrowUp' ? -1 : 1);
    },
  } as ViewProps;
  return (
    <GestureDetector gesture={gesture} touchAction="none">
      <View
        {...keys}
        accessible
        tabIndex={0}
        accessibilityRole="adjustable"
        accessibilityLabel={`Move ${name}`}
        aria-valuemin={1}
        aria-valuemax={count}
        aria-valuenow={count - position}
        aria-valuetext={`Position ${position + 1} of ${count}`}
        accessibilityActions={ACTIONS}
        onAccessibilityAction={({ nativeEvent }) => onStep(nativeEvent.actionName === 'increment' ? -1 : 1)}
        style={styles.handle}
      >
        <Icon name="drag-handle" size={22} color={colors.iconSecondary} />
      </View>
    </GestureDetector>
  );
}

const styles = StyleSheet.create({
  handle: { width: 56, height: '100%', alignItems: 'center', justifyContent: 'center' },
});

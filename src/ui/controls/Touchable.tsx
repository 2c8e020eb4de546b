import type { ReactNode, Ref } from 'react';
import {
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  type View,
  type ViewStyle,
} from 'react-native';
import { TouchMargin } from './TouchMargin';

interface TouchableProps extends Omit<PressableProps, 'style' | 'children'> {
  children?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<View>;
}

/** What can be pressed and has no other look for it fades under the finger. A button unless it says otherwise. */
export function Touchable({ style, children, ...control }: TouchableProps) {
  return (
    <Pressable
      accessibilityRole="button"
      {...control}
      style={({ pressed }) => [style, pressed && styles.pressed]}
    >
      {control.hitSlop && <TouchMargin size={control.hitSlop} />}
      {children}
    </Pressable>
  );
}

const styles = StyleSheet.create({ pressed: { opacity: 0.6 } });

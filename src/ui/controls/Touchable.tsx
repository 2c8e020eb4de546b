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

/** A pressable area that fades while it is pressed. Its role is "button" unless another is given. */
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

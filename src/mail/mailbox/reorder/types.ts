import type { PanGesture } from 'react-native-gesture-handler';
import type Animated from 'react-native-reanimated';
import type { AnimatedRef, SharedValue } from 'react-native-reanimated';

export interface ReorderableItem {
  id: string;
}

/** The scroll view around the list. */
export interface SurroundingScroll {
  ref: AnimatedRef<Animated.ScrollView>;
  /** The scroll offset, and the largest possible one. */
  y: SharedValue<number>;
  end: SharedValue<number>;
  /** The visible area, in window coordinates. */
  top: number;
  bottom: number;
}

export interface ReorderableRowState<Item> {
  item: Item;
  /** The user is dragging this row. */
  isActive: boolean;
  /** For the view by which the user drags the row. */
  dragGesture: PanGesture;
  /** From 0. */
  position: number;
  /** Moves a row by this many slots, for the keyboard and screen readers. */
  onStep: (id: string, slots: number) => void;
}

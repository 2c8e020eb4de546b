import type { PanGesture } from 'react-native-gesture-handler';
import type Animated from 'react-native-reanimated';
import type { AnimatedRef, SharedValue } from 'react-native-reanimated';

export interface ReorderableItem {
  id: string;
}

/** The owner's scroll view, in which the list lies. */
export interface SurroundingScroll {
  ref: AnimatedRef<Animated.ScrollView>;
  /** Its offset, and the largest there is. */
  y: SharedValue<number>;
  end: SharedValue<number>;
  /** Between these, in window coordinates, the list is seen. */
  top: number;
  bottom: number;
}

export interface ReorderableRowState<Item> {
  item: Item;
  /** Under the finger. */
  isActive: boolean;
  /** Belongs on the view that the row is dragged by. */
  dragGesture: PanGesture;
  /** From 0. */
  position: number;
  /** Moves a row by slots, for those who don't drag. */
  onStep: (id: string, slots: number) => void;
}

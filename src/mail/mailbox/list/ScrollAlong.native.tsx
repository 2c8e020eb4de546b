import { View } from 'react-native';
import type { ScrollAlong as BrowserSide } from './ScrollAlong';

/** Further down than any list reaches: the phone counts the first view that ends below the window's edge. */
const OUT_OF_SIGHT = 1_000_000;

/** The phone scrolls by itself as far as this view moves, in the very frame in which the rows do. */
export const ScrollAlong: typeof BrowserSide = ({ way }) => (
  <View style={{ position: 'absolute', height: 0, top: OUT_OF_SIGHT + way }} />
);

import { View } from 'react-native';
import type { ScrollAlong as BrowserSide } from './ScrollAlong';

/**
 * Below the end of any list. The phone keeps the first view in place that ends below the window's upper edge, so it
 * must be this one.
 */
const OUT_OF_SIGHT = 1_000_000;

/** The phone scrolls by as much as this view moves, in the same frame as the rows. */
export const ScrollAlong: typeof BrowserSide = ({ way }) => (
  <View style={{ position: 'absolute', height: 0, top: OUT_OF_SIGHT + way }} />
);

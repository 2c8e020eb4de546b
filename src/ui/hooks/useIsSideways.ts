import { useWindowDimensions } from 'react-native';

const LOW = 480;
const WIDE = 560;

/**
 * Whether a phone is held sideways: parts then find room beside each other, not above. The keyboard makes the window of a
 * browser low as well, but not wide.
 */
export function useIsSideways(): boolean {
  const { height, width } = useWindowDimensions();
  return height < LOW && width >= WIDE;
}

import { useWindowDimensions } from 'react-native';

const LOW = 480;
const WIDE = 560;

/**
 * Whether a phone is held sideways, so that content is placed side by side. The keyboard also makes a browser's window
 * low, but not wide.
 */
export function useIsSideways(): boolean {
  const { height, width } = useWindowDimensions();
  return height < LOW && width >= WIDE;
}

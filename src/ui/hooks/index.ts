export { useGradient } from '../avatar/useGradient';
export { useContentWidth } from './useContentWidth';
export { useFontSizeByLines } from './useFontSizeByLines';
export { useHaptics } from './useHaptics';
export { useStableCallback } from './useStableCallback';

export { useGradient } from '../avatar/useGradient';
export { onTimePassing, useAsOfNow } from './useAsOfNow';
export { useContentWidth } from './useContentWidth';
export { useCopied } from './useCopied';
export { useFontSizeByLines } from './useFontSizeByLines';
export { useHaptics } from './useHaptics';
export { useIsSideways } from './useIsSideways';
export { useOnDemand } from './useOnDemand';
export { useStableCallback } from './useStableCallback';

export { onInterruption } from './interruption';
export { Layer } from './Layer';
export { useDialog } from './useDialog';
export { useIsCovered } from './useIsCovered';
export { usePresence } from './usePresence';

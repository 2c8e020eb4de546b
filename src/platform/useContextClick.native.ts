import type { ViewProps } from 'react-native';

const nothing: ViewProps = {};

/** A phone has no right click. */
export const useContextClick = (_answer: (place: { x: number; y: number }) => void): ViewProps => nothing;

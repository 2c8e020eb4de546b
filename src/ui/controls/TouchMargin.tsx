import type { PressableProps } from 'react-native';

interface TouchMarginProps {
  size: NonNullable<PressableProps['hitSlop']>;
}

/** Goes inside a control and makes its touch area larger by `size` on each side. A browser has no `hitSlop`. */
export function TouchMargin({ size }: TouchMarginProps) {
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof size === 'number' ? { top: size, right: size, bottom: size, left: size } : size;
  const inset = `${-top}px ${-right}px ${-bottom}px ${-left}px`;
  return <div style={{ position: 'absolute', inset }} />;
}

import type { ComponentType, ReactElement, ReactNode } from 'react';
import { unstable_createElement } from 'react-native';
import type {
  CircleProps,
  GProps,
  LinearGradientProps,
  PathProps,
  RadialGradientProps,
  RectProps,
  StopProps,
  SvgProps,
} from 'react-native-svg';

declare module 'react-native' {
  /** Creates a DOM element with the properties of a React Native view. */
  export function unstable_createElement(name: string, view: object): ReactElement;
}

/**
 * Browsers draw SVG natively. The library would add a component around each element for touches and animations, and a
 * list of mail has about fifty such elements.
 */
export const Svg: ComponentType<SvgProps> = (sheet) => unstable_createElement('svg', sheet);

const element = <Props,>(name: string) => name as unknown as ComponentType<Props>;

export const Circle = element<CircleProps>('circle');
export const Defs = element<{ children?: ReactNode }>('defs');
export const G = element<GProps>('g');
export const LinearGradient = element<LinearGradientProps>('linearGradient');
export const Path = element<PathProps>('path');
export const RadialGradient = element<RadialGradientProps>('radialGradient');
export const Rect = element<RectProps>('rect');
export const Stop = element<StopProps>('stop');

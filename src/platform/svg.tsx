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
  /** The browser's element for the properties of a view. */
  export function unstable_createElement(name: string, view: object): ReactElement;
}

/**
 * A browser draws these by itself. The library puts a component around each of their elements, for touches and for
 * animations: a list of mail has some fifty.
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

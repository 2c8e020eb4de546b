export { KeyboardStickyView as KeyboardFooter } from 'react-native-keyboard-controller';
export { type ButtonProps, default as Button } from './Button';
export type { ButtonSize, ButtonVariant } from './buttonLook';
export { getNavBarClearance } from './navBarClearance';
export { RainbowLoader } from './RainbowLoader';
export { DIAGONAL, default as SafeLinearGradient, type SafeLinearGradientProps } from './SafeLinearGradient';
export { default as Skeleton } from './Skeleton';
export { Switch, type SwitchProps } from './Switch';
export { Touchable } from './Touchable';

import { type ComponentType, Fragment, type ReactNode } from 'react';
import { ScrollView, type ScrollViewProps, View, type ViewProps } from 'react-native';

/** Surrounds the application. The other components of this file need it on the phone. */
export const KeyboardProvider: ComponentType<{ children: ReactNode }> = Fragment;

/** A view that ends above the screen's keyboard. A browser makes the window lower itself. */
export const KeyboardRoom: ComponentType<ViewProps> = View;

interface KeyboardScrollViewProps extends ScrollViewProps {
  /** Distance between the focused field and the keyboard. */
  bottomOffset?: number;
}

/** Scrolls to the focused field. A browser does that itself. */
export const KeyboardScrollView: ComponentType<KeyboardScrollViewProps> = ({ bottomOffset, ...list }) => (
  <ScrollView {...list} />
);

interface KeyboardFooterProps extends ViewProps {
  /** Added to the distance by which the keyboard lifts the footer. */
  offset?: { opened: number };
}

/** Lies at the lower end of the window, or on the keyboard while that is open. */
export const KeyboardFooter: ComponentType<KeyboardFooterProps> = ({ offset, ...view }) => <View {...view} />;

export const useIsKeyboardUp = (): boolean => false;

/** Returns the removal of the listeners. */
export const watchKeyboard = (_news: { onShow?: () => void; onHide?: () => void }): (() => void) => nothing;

const nothing = () => {};

import { type ComponentType, Fragment, type ReactNode } from 'react';
import { ScrollView, type ScrollViewProps, View, type ViewProps } from 'react-native';

/** Around the application: what the others here know of the keyboard comes from it. */
export const KeyboardProvider: ComponentType<{ children: ReactNode }> = Fragment;

/** Ends where the screen's keyboard begins. A browser makes the window lower by itself. */
export const KeyboardRoom: ComponentType<ViewProps> = View;

export interface KeyboardScrollViewProps extends ScrollViewProps {
  /** Kept between the field that is typed in and the keyboard. */
  bottomOffset?: number;
}

/** Scrolls to the field that is typed in, as a browser does by itself. */
export const KeyboardScrollView: ComponentType<KeyboardScrollViewProps> = ({ bottomOffset, ...list }) => (
  <ScrollView {...list} />
);

export interface KeyboardFooterProps extends ViewProps {
  /** Added to the way that the footer goes up with the keyboard. */
  offset?: { opened: number };
}

/** Lies at the lower end of the window, and on the keyboard while there is one. */
export const KeyboardFooter: ComponentType<KeyboardFooterProps> = ({ offset, ...view }) => <View {...view} />;

export const useIsKeyboardUp = (): boolean => false;

/** Returns the end of it. */
export const watchKeyboard = (_news: { onShow?: () => void; onHide?: () => void }): (() => void) => nothing;

const nothing = () => {};

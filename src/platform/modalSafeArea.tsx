import type { ReactNode } from 'react';

/** In a browser every screen has the insets of the window. */
export const ModalSafeArea = ({ children }: { children: ReactNode }): ReactNode => children;

import type { ReactNode } from 'react';

/** In a page every screen has the insets of its window. */
export const ModalSafeArea = ({ children }: { children: ReactNode }): ReactNode => children;

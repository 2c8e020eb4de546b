/*
 * Keeps the browser's color scheme in a signal, which a media query fills at the start and on each
 * change.
 */
import { createSignal } from './signal';
import { addToDevice } from './vorlixDevice';

/** null: the device reports none. */
export type ColorScheme = 'light' | 'dark' | null;

/**
 * Where `matchMedia` doesn't exist, as in plain Node, there is no query and the page's scheme
 * reads as null.
 */
const dark = typeof matchMedia === 'undefined' ? undefined : matchMedia('(prefers-color-scheme: dark)');
const readPage = (): ColorScheme => (dark ? (dark.matches ? 'dark' : 'light') : null);

const scheme = createSignal(readPage());

dark?.addEventListener('change', () => scheme.set(readPage()));
if (process.env.EXPO_PUBLIC_LOCAL_SERVICE === '1') addToDevice({ setColorScheme: scheme.set });

export const getSystemColorScheme = (): ColorScheme => scheme.get();

/** Returns the removal of the listener. */
export const onAppearanceChange = (listener: (scheme: ColorScheme) => void): (() => void) =>
  scheme.listen(listener);

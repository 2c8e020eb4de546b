/*
 * Renders React elements into a real DOM node for tests. The first render and later calls of the
 * returned `render` go through the same root and providers, so a view keeps its state between
 * them, and `act` applies effects before each call returns.
 */
import { act, type ReactElement } from 'react';
import { createRoot } from 'react-dom/client';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { onTestFinished } from 'vitest';
import { ThemeProvider } from '@/ui/theme';

// Without this global, React warns that the environment doesn't support `act`.
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

/**
 * With initial metrics the provider shows its children at once instead of waiting for a native
 * measurement.
 */
const phone = {
  frame: { x: 0, y: 0, width: 392, height: 850 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
};
const emptyStorage = { getString: () => undefined, set: () => {} };

/** Renders a view in the simulated page until the test ends. The light theme is the default. */
export function mount(element: ReactElement, variant: 'default' | 'dark' = 'default') {
  const page = document.body.appendChild(document.createElement('div'));
  const root = createRoot(page);
  const render = (next: ReactElement) =>
    act(() =>
      root.render(
        <SafeAreaProvider initialMetrics={phone}>
          <ThemeProvider storage={emptyStorage} variant={variant}>
            {next}
          </ThemeProvider>
        </SafeAreaProvider>,
      ),
    );
  const unmount = () => act(() => root.unmount());
  onTestFinished(() => {
    unmount();
    page.remove();
  });
  render(element);
  return { page, render, unmount };
}

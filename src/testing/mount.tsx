import { act, type ReactElement } from 'react';
import { createRoot } from 'react-dom/client';
import { onTestFinished } from 'vitest';
import { ThemeProvider } from '@/ui/theme';

Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });

const emptyStorage = { getString: () => undefined, set: () => {} };

/** Draws a view into the simulated page until the test ends, in the light look unless told otherwise. */
export function mount(element: ReactElement, variant: 'default' | 'dark' = 'default') {
  const page = document.body.appendChild(document.createElement('div'));
  const root = createRoot(page);
  const render = (next: ReactElement) =>
    act(() =>
      root.render(
        <ThemeProvider storage={emptyStorage} variant={variant}>
          {next}
        </ThemeProvider>,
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

import { createContext, type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Layer, onInterruption, useIsCovered } from '../layers';
import { ContextMenu } from './ContextMenu';
import type { ContextMenuOptions } from './types';

export interface ContextMenuControls {
  /** Opens a menu. An open one is replaced. Returns a function that changes the menu's entries while it is open. */
  show: (options: ContextMenuOptions) => (items: ContextMenuOptions['items']) => void;
  /** Closes the menu without calling its callbacks. */
  hide: () => void;
}

export const ContextMenuContext = createContext<ContextMenuControls | null>(null);

/** The options are kept while the menu closes, so that it doesn't change its look meanwhile. */
type MenuState =
  { phase: 'closed' } | { phase: 'open' | 'closing'; options: ContextMenuOptions; count: number };

/** Wraps the application's screens and draws the open menu above them. Only one can be open. */
export function ContextMenuProvider({ children }: { children: ReactNode }) {
  const [state, setState] = useState<MenuState>({ phase: 'closed' });
  const pendingSelection = useRef<() => void>(undefined);
  const isCovered = useIsCovered();

  const menu = useMemo(() => {
    let count = 0;
    return {
      show(options: ContextMenuOptions) {
        pendingSelection.current = undefined;
        const shown = ++count;
        setState({ phase: 'open', options, count: shown });
        return (items: ContextMenuOptions['items']) =>
          setState((current) =>
            current.phase === 'open' && current.count === shown
              ? { ...current, options: { ...options, items } }
              : current,
          );
      },
      hide() {
        setState((current) => (current.phase === 'open' ? { ...current, phase: 'closing' } : current));
      },
    };
  }, []);

  useEffect(
    () =>
      onInterruption(() => {
        // Also drops a choice that the user made just before.
        pendingSelection.current = undefined;
        menu.hide();
      }),
    [menu],
  );

  const finish = () => {
    const select = pendingSelection.current;
    pendingSelection.current = undefined;
    setState({ phase: 'closed' });
    select?.();
  };

  return (
    <ContextMenuContext value={menu}>
      <Layer isCovered={isCovered} style={styles.screens}>
        {children}
      </Layer>
      {state.phase !== 'closed' && (
        <ContextMenu
          key={state.count}
          anchor={state.options.anchor}
          items={state.options.items}
          isVisible={state.phase === 'open'}
          onSelectItem={(id) => {
            if (state.phase !== 'open') return;
            pendingSelection.current = () => state.options.onSelect(id);
            menu.hide();
          }}
          onRequestClose={() => {
            if (state.phase !== 'open') return;
            state.options.onCancel?.();
            menu.hide();
          }}
          onDidDismiss={finish}
        />
      )}
    </ContextMenuContext>
  );
}

const styles = StyleSheet.create({ screens: { flex: 1 } });

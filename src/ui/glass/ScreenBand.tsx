/*
 * Lets a component inside a screen put buttons into the strip beside it. `Band` keeps one slot for
 * the top and one for the bottom, and offers their setter through a context. `DuoSideColumn`
 * writes its children into a slot after it has rendered, and `Band` then draws them in a column
 * over the strip. Without a strip the context is null, and those children are drawn nowhere.
 */
import { createContext, type ReactNode, useContext, useLayoutEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ModalSafeArea } from '@/platform/modalSafeArea';
import type { DuoStrip } from './duoLayout';
import { useDuoLayout } from './useDuoLayout';

type Placement = 'top' | 'bottom';
type SetColumn = (placement: Placement, content: ReactNode) => void;

/** Null where the window has no strip of buttons. Columns of buttons then cost nothing. */
const SideColumns = createContext<SetColumn | null>(null);

interface ScreenBandProps {
  children: ReactNode;
  isModal?: boolean;
}

/** Keeps a screen within the safe area on the left and right. The screen itself handles the top and bottom. */
export function ScreenBand({ children, isModal = false }: ScreenBandProps) {
  // `Band` is a component of its own so that its hooks run inside `ModalSafeArea`. Called here,
  // they would read the insets from outside it.
  const band = <Band>{children}</Band>;
  return isModal ? <ModalSafeArea>{band}</ModalSafeArea> : band;
}

function Band({ children }: { children: ReactNode }) {
  const { left, right } = useSafeAreaInsets();
  const { strip } = useDuoLayout();
  const [columns, setColumns] = useState<Record<Placement, ReactNode>>({ top: null, bottom: null });
  // The outer function is the state's initializer, the inner one the setter that stays the same
  // for life. A new setter at each render would run the effects of `DuoSideColumn` again, which
  // set state here, and so on without end.
  const [setColumn] = useState<SetColumn>(
    () => (placement: Placement, content: ReactNode) =>
      setColumns((current) => ({ ...current, [placement]: content })),
  );
  // The lower column keeps 8 points from the strip's end, so a `bottom` of 82 puts it at 90. A
  // `bottom` of 0 puts it at 22.
  return (
    <SideColumns value={strip && setColumn}>
      <View style={[styles.band, { paddingLeft: left, paddingRight: right }]}>
        {children}
        {strip && (
          <>
            <Column strip={strip} offset={{ top: strip.top + 12 }}>
              {columns.top}
            </Column>
            <Column strip={strip} offset={{ bottom: strip.bottom > 0 ? strip.bottom + 8 : 22 }}>
              {columns.bottom}
            </Column>
          </>
        )}
      </View>
    </SideColumns>
  );
}

interface ColumnProps {
  children: ReactNode;
  strip: DuoStrip;
  offset: { top: number } | { bottom: number };
}

function Column({ children, strip, offset }: ColumnProps) {
  if (!children) return null;
  return <View style={[styles.column, { [strip.edge]: 0, width: strip.width }, offset]}>{children}</View>;
}

interface DuoSideColumnProps {
  children: ReactNode;
  placement?: Placement;
}

/** Draws its children in the strip beside the screen, and nothing in its own place. */
export function DuoSideColumn({ children, placement = 'top' }: DuoSideColumnProps) {
  const setColumn = useContext(SideColumns);
  // Runs again when the children change. There is one slot for each placement, so the last to
  // write is the one shown.
  useLayoutEffect(() => setColumn?.(placement, children), [setColumn, placement, children]);
  // Separate from the effect above, so that the slot is emptied on unmount or a change of
  // placement, and not at each change of the children.
  useLayoutEffect(() => () => setColumn?.(placement, null), [setColumn, placement]);
  return null;
}

/**
 * `box-none` lets touches between the buttons reach what lies below the column.
 */
const styles = StyleSheet.create({
  band: { flex: 1 },
  column: { position: 'absolute', alignItems: 'center', gap: 12, pointerEvents: 'box-none' },
});

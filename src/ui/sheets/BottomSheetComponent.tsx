/*
 * Ties one sheet's props and imperative handle to a presence object that decides when the sheet is
 * drawn, moved, hidden and ended. The component renders null: once `opening` is set, a layout
 * effect hands the frame to the open sheets list, which draws it elsewhere. The frame reports back
 * through `reachDetent` and `sheetHasGone`, and these drive the callbacks. Requests to close go
 * through the presence, so that each presented action is matched by one dismissed action.
 */
import { NavigationContext } from '@react-navigation/native';
import {
  type Ref,
  use,
  useEffect,
  useId,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { hideScreenKeyboard } from '@/platform/keyboardFocus';
import { useAppDispatch } from '@/store/hooks';
import { useStableCallback } from '../hooks';
import { onInterruption } from '../layers';
import { uiActions } from '../uiSlice';
import { CarriedContexts, useSurroundings } from './CarriedContexts';
import { drawSheet, getSheetsFrom, removeSheet } from './openSheets';
import { SheetFrame, type SheetFrameHandle, type SheetLook } from './SheetFrame';
import { createSheetPresence } from './sheetPresence';
import { type BottomSheetHandle, dismissSheet, registerSheet } from './sheetRegistry';

interface DetentEvent {
  nativeEvent: { index: number };
}

export interface BottomSheetComponentProps extends Partial<SheetLook> {
  ref?: Ref<BottomSheetHandle>;
  /** The name by which `presentSheet` opens it. */
  name?: string;
  onWillPresent?: () => void;
  onDidPresent?: (event: DetentEvent) => void;
  onDetentChange?: (event: DetentEvent) => void;
  onAnimate?: (from: number, to: number) => void;
  onChange?: (index: number) => void;
  onDismiss?: () => void;
  onClose?: () => void;
}

/**
 * Fractions of the window height, lowest first, so index 0 is the half-height position.
 */
const DEFAULT_DETENTS = [0.5, 1];
/**
 * Sheets lower than this part of the window leave space for a toast above them, also in a low window, where sheets are
 * relatively higher.
 */
const LOW = 0.7;

/** A sheet above the screens. Its content is mounted only while it is open. */
export function BottomSheetComponent({
  ref,
  name,
  detents = DEFAULT_DETENTS,
  onWillPresent,
  onDidPresent,
  onDetentChange,
  onAnimate,
  onChange,
  onDismiss,
  onClose,
  ...look
}: BottomSheetComponentProps) {
  const id = useId();
  const dispatch = useAppDispatch();
  const frame = useRef<SheetFrameHandle>(null);
  const currentIndex = useRef(0);
  /** A new object each time, so that a sheet which is opened again while it closes is drawn anew. */
  const [opening, setOpening] = useState<{ index: number }>();

  const open = useStableCallback((index: number) => {
    onWillPresent?.();
    hideScreenKeyboard();
    setOpening({ index });
    dispatch(uiActions.bottomSheetPresented());
  });
  // The state is cleared before the callbacks run, because `onDismiss` may present the sheet
  // again. A later `setOpening(undefined)` would discard that new opening.
  const end = useStableCallback(() => {
    setOpening(undefined);
    removeSheet(id);
    currentIndex.current = 0;
    dispatch(uiActions.bottomSheetDismissed());
    onDismiss?.();
    onClose?.();
  });
  const [presence] = useState(() =>
    createSheetPresence({
      open,
      moveTo: (index) => frame.current?.moveTo(index),
      // Without a mounted frame no animation can report its end, so the presence is told at once.
      // Otherwise the promise of `dismiss` would stay pending.
      hide: () => (frame.current ? frame.current.hide() : presence.sheetHasGone()),
      end,
    }),
  );

  // The first detent after opening calls only `onDidPresent`. Opened at 0 and then dragged to 1,
  // the sheet next calls `onDetentChange`, `onAnimate(0, 1)` and `onChange(1)`. Reaching the same
  // index again, or any detent while closing, calls none of them.
  const reachDetent = (index: number) => {
    const from = currentIndex.current;
    const event = { nativeEvent: { index } };
    currentIndex.current = index;
    if (presence.sheetStands()) {
      onDidPresent?.(event);
    } else if (presence.isOpen() && index !== from) {
      onDetentChange?.(event);
      onAnimate?.(from, index);
      onChange?.(index);
    }
  };

  const lastIndex = Math.max(detents.length - 1, 0);
  const handle = useMemo<BottomSheetHandle>(() => {
    // Unlike `present`, this neither opens a closed sheet nor reopens a closing one.
    const moveTo = async (index: number) => {
      if (presence.isOpen()) await presence.present(index);
    };
    const dismiss = () => presence.dismiss();
    return {
      present: (index = 0) => presence.present(index),
      dismiss,
      close: dismiss,
      expand: () => presence.present(lastIndex),
      collapse: () => moveTo(0),
      snapToIndex: moveTo,
      resize: moveTo,
      dismissStack: async () => {
        await Promise.all(getSheetsFrom(id).map(dismissSheet));
      },
    };
  }, [id, lastIndex, presence]);
  useImperativeHandle(ref, () => handle, [handle]);
  // Registration under the id lets `dismissStack` of a lower sheet reach this one even if it has
  // no name.
  useEffect(() => registerSheet(id, handle), [id, handle]);
  useEffect(() => (name ? registerSheet(name, handle) : undefined), [name, handle]);

  useEffect(() => onInterruption(() => void presence.dismiss()), [presence]);
  // The sheet closes when the user leaves its screen.
  const navigation = use(NavigationContext);
  useEffect(() => navigation?.addListener('blur', () => void presence.dismiss()), [navigation, presence]);
  // Unmounting skips `end`, so the dismissed action is dispatched here if the sheet was on screen,
  // and `onDismiss` is not called.
  useEffect(
    () => () => {
      if (presence.abandon()) dispatch(uiActions.bottomSheetDismissed());
      removeSheet(id);
    },
    [dispatch, id, presence],
  );

  const surroundings = useSurroundings();
  // There is no dependency list, so each render while open redraws the entry with the current
  // props and contexts. With the default detents the sheet isn't low, since 1 is not below 0.7.
  useLayoutEffect(() => {
    if (!opening) return;
    drawSheet(
      id,
      <CarriedContexts from={surroundings}>
        <SheetFrame
          {...look}
          ref={frame}
          detents={detents}
          initialIndex={opening.index}
          onDetent={reachDetent}
          onRequestClose={() => void presence.dismiss()}
          onGone={() => presence.sheetHasGone()}
        />
      </CarriedContexts>,
      detents.every((detent) => detent === 'auto' || detent < LOW),
    );
  });
  return null;
}

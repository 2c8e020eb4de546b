import { memo, type RefObject, useEffect, useId, useLayoutEffect, useMemo, useReducer, useRef } from 'react';
import { Platform, type ScrollView, StyleSheet, View } from 'react-native';
import type { FolderType } from '@/mail/folders/types';
import { runWhenIdle } from '@/platform/idle';
import { keepsFocus } from '@/platform/keyboardFocus';
import { setReadingOrder } from '@/platform/listKeys';
import type { Signal } from '@/platform/signal';
import { onTimePassing, useStableCallback } from '@/ui/hooks';
import { type EmailListItem, getRowKey, type RowKey } from '../rows/emailListItem';
import { findFreshCode } from '../rows/freshCode';
import { getRowHeight } from '../rows/rowSize';
import { EmailRow } from './EmailRow';
import {
  createStage,
  drawFurther,
  dropOldCodes,
  isAllDrawn,
  type ListWindow,
  moveWindow,
  ROOM_ABOVE,
  type RowStage,
  showRows,
} from './rowStage';
import { ScrollAlong } from './ScrollAlong';

interface DrawnRowsProps {
  list: RefObject<ScrollView | null>;
  /** The visible part of the list. */
  window: Signal<ListWindow>;
  items: readonly EmailListItem[];
  folderType: FolderType;
  selection: ReadonlySet<RowKey>;
  /** The list is the one in use, and not a neighbour that is kept ready. */
  isActive: boolean;
  /** Absent while no further page is due. */
  onLoadMore: (() => void) | undefined;
}

/** The next page is requested when less than this many window heights are left below. */
const LOAD_MORE_THRESHOLD = 0.8;

/** Draws only the rows in and around the visible part, inside a box as high as the whole list. */
export function DrawnRows(props: DrawnRowsProps) {
  const { list, window, items, folderType, selection, isActive, onLoadMore } = props;
  const listId = useId();
  const [stage, changeStage] = useStage(items, () => {
    const isWritten = folderType === 'sent' || folderType === 'drafts';
    const findCode = (item: EmailListItem) => (isWritten ? undefined : findFreshCode(item, Date.now()));
    const isAtView = (key: number) => keepsFocus(`${listId}${key}`);
    return showRows(createStage({ findCode, keepsFocus: isAtView }), window.get());
  });
  useLayoutEffect(
    () => window.listen((seen) => changeStage((stage) => moveWindow(stage, seen))),
    [window, changeStage],
  );
  useEffect(() => onTimePassing(() => changeStage(dropOldCodes)), [changeStage]);
  const view = useRef<View>(null);
  // The visible rows are drawn first. The rows beyond them follow when the application is idle.
  useEffect(() => {
    if (!isActive) return;
    if (!isAllDrawn(stage)) return runWhenIdle(() => changeStage(drawFurther));
    return runWhenIdle(() => {
      const inOrder = [...stage.cells].sort((a, b) => a.top - b.top);
      setReadingOrder(
        view.current,
        inOrder.map(({ key }) => `${listId}${key}`),
      );
    });
  }, [isActive, stage, changeStage, listId]);

  const { offset, height, cells, origin } = stage;
  const listHeight = stage.places.getListHeight();
  const isNearEnd = height > 0 && Math.ceil(offset + height) >= listHeight - LOAD_MORE_THRESHOLD * height;
  useEffect(() => {
    if (isNearEnd) onLoadMore?.();
  }, [isNearEnd, onLoadMore]);

  const rows = useMemo(
    () =>
      cells.map(({ key, item, code, top }) => (
        <RowBox
          key={key}
          id={`${listId}${key}`}
          top={top}
          item={item}
          code={code}
          folderType={folderType}
          isSelected={selection.has(getRowKey(item))}
        />
      )),
    [cells, folderType, selection, listId],
  );
  return (
    <>
      <ScrollAlong list={list} way={stage.followed} />
      <View style={{ height: listHeight }} />
      <View
        ref={view}
        style={[styles.rows, { top: origin - ROOM_ABOVE, height: ROOM_ABOVE - origin + listHeight }]}
      >
        {rows}
      </View>
    </>
  );
}

/**
 * Kept in a ref, so that each change builds on the previous one. React may skip a low-priority state update at first,
 * and the list would then lose its scroll position.
 */
function useStage(items: readonly EmailListItem[], create: () => RowStage) {
  const [, redraw] = useReducer((count: number) => count + 1, 0);
  const kept = useRef<RowStage>(null);
  const stage = showRows(kept.current ?? create(), { items });
  kept.current = stage;
  const change = useStableCallback((next: (stage: RowStage) => RowStage) => {
    const before = kept.current!;
    kept.current = next(before);
    if (kept.current !== before) redraw();
  });
  return [stage, change] as const;
}

interface RowBoxProps {
  id: string;
  top: number;
  item: EmailListItem;
  code: string | undefined;
  folderType: FolderType;
  isSelected: boolean;
}

const RowBox = memo(function RowBox({ id, top, ...row }: RowBoxProps) {
  const height = getRowHeight(row.item.attachments, row.code);
  return (
    <View id={id} style={[styles.row, { top: ROOM_ABOVE + top, height }]}>
      <EmailRow {...row} />
    </View>
  );
});

/** Tells the browser that a change inside one row can't affect the others. */
const apart = Platform.select({ web: { contain: 'strict' } as object, default: {} });

const styles = StyleSheet.create({
  rows: { position: 'absolute', left: 0, right: 0 },
  row: { position: 'absolute', left: 0, right: 0, ...apart },
});

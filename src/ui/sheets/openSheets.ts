import type { ReactNode } from 'react';
import { createSignal } from '@/platform/signal';

interface OpenSheet {
  id: string;
  content: ReactNode;
  /** The sheet covers the bottom of the window and leaves the top free. */
  isLow: boolean;
}

/** The contents of the open sheets, the topmost last. They are drawn above all screens. */
const openSheets = createSignal<readonly OpenSheet[]>([]);

export const getOpenSheets = openSheets.get;
export const listenToOpenSheets = openSheets.listen;
export const isLowSheetOpen = (): boolean => openSheets.get().at(-1)?.isLow ?? false;

/** Draws or updates a sheet. An open one keeps its place in the stack. */
export function drawSheet(id: string, content: ReactNode, isLow = false): void {
  const sheets = openSheets.get();
  const isOpen = sheets.some((sheet) => sheet.id === id);
  openSheets.set(
    isOpen
      ? sheets.map((sheet) => (sheet.id === id ? { id, content, isLow } : sheet))
      : [...sheets, { id, content, isLow }],
  );
}

export function removeSheet(id: string): void {
  const sheets = openSheets.get();
  if (sheets.some((sheet) => sheet.id === id)) openSheets.set(sheets.filter((sheet) => sheet.id !== id));
}

/** The ids of this sheet and those above it, the topmost first. */
export function getSheetsFrom(id: string): string[] {
  const ids = openSheets.get().map((sheet) => sheet.id);
  const place = ids.indexOf(id);
  return place < 0 ? [] : ids.slice(place).reverse();
}

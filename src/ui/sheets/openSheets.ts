import type { ReactNode } from 'react';
import { createSignal } from '@/platform/signal';

interface OpenSheet {
  id: string;
  content: ReactNode;
  /** Its buttons stand at the window's bottom, and the top is free. */
  isLow: boolean;
}

/** What the window shows of sheets, the topmost last. Screens hand their sheets over, to be drawn above them. */
const openSheets = createSignal<readonly OpenSheet[]>([]);

export const getOpenSheets = openSheets.get;
export const listenToOpenSheets = openSheets.listen;
export const isLowSheetOpen = (): boolean => openSheets.get().at(-1)?.isLow ?? false;

/** An open sheet keeps its place in the pile. */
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

/** That sheet and those above it, the topmost first. */
export function getSheetsFrom(id: string): string[] {
  const ids = openSheets.get().map((sheet) => sheet.id);
  const place = ids.indexOf(id);
  return place < 0 ? [] : ids.slice(place).reverse();
}

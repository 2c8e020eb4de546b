import type { MainBottomSheetsProps } from '../types';

export function MainBottomSheets(_props: MainBottomSheetsProps) {
  return null;
}

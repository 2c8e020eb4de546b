export { AboveScreens } from './AboveScreens';
export { BottomSheetComponent, type BottomSheetComponentProps } from './BottomSheetComponent';
export {
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  BOTTOM_SHEET_HEADER_HEIGHT,
  BottomSheetHeader,
} from './BottomSheetHeader';
export { BottomSheetProvider } from './BottomSheetProvider';
export { isLowSheetOpen, listenToOpenSheets } from './openSheets';
export { SheetFlatList, type SheetFlatListHandle } from './SheetFlatList';
export { AS_HIGH_AS_CONTENT } from './SheetFrame';
export { SheetScrollView, type SheetScrollViewHandle } from './SheetScrollView';
export { SheetsOnDemand } from './SheetsOnDemand';
export { SheetName } from './sheetNames';
export {
  type BottomSheetHandle,
  dismissSheet,
  mountSheets,
  presentSheet,
  resizeSheet,
} from './sheetRegistry';

export { MoveToFolder } from './MoveToFolder';
export {
  getMoveToFolderSheetBackgroundColor,
  MOVE_TO_FOLDER_SHEET_CONTENT_STYLE,
  MOVE_TO_FOLDER_SHEET_DETENTS,
} from './moveTargets';

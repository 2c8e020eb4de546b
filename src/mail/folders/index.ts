export { FolderIcon } from './FolderIcon';

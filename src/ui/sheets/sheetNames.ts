/** The names of the sheets that any code can open. */
export const SheetName = {
  Profile: 'main.profile',
  Folders: 'main.folders',
  Filter: 'main.filter',
  Aliases: 'main.aliases',
  CreateFolder: 'main.createFolder',
  RenameFolder: 'main.renameFolder',
  DeleteFolder: 'main.deleteFolder',
  MoveToFolderDelete: 'main.moveToFolderDelete',
  FolderScreenCreate: 'folders.create',
  FolderScreenRename: 'folders.rename',
  FolderScreenDelete: 'folders.delete',
  FolderScreenMoveToDelete: 'folders.moveToDelete',
  MoveToFolder: 'main.moveToFolder',
  Password: 'main.password',
  ExpiredMessage: 'main.expiredMessage',
} as const;

import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { ProfileBottomSheet } from '@/accounts/profile';
import { Paths } from '@/app/navigation/paths';
import { BottomSheetComponent, dismissSheet, presentSheet, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { FilterBottomSheet } from '../filter/FilterBottomSheet';
import { ExpiredMessageBottomSheet } from '../opening/ExpiredMessageBottomSheet';
import { PasswordBottomSheet } from '../opening/PasswordBottomSheet';
import type { MainBottomSheetsProps } from '../types';
import { CreateFolderBottomSheet } from './CreateFolderBottomSheet';
import { MoveToFolder } from './MoveToFolder';
import {
  getMoveToFolderSheetBackgroundColor,
  MOVE_TO_FOLDER_SHEET_CONTENT_STYLE,
  MOVE_TO_FOLDER_SHEET_DETENTS,
} from './moveTargets';

const CONTENT_HEIGHT = ['auto'] as const;

/** The sheets of the main screen. Whoever needs one opens it by its name. */
export const MainBottomSheets = memo(function MainBottomSheets({
  mailboxes,
  selectedMailbox,
  selectedPasswordHint,
  passwordEmailId,
  onPasswordClose,
  onPasswordSubmit,
  onExpiredMessageClose,
  onSelectMoveToMailbox,
}: MainBottomSheetsProps) {
  const { colors, isDark } = useTheme();
  const navigation = useNavigation();
  return (
    <>
      <ProfileBottomSheet
        navigation={navigation}
        onSettingsPress={() => navigation.navigate(Paths.Settings)}
      />
      <BottomSheetComponent
        name={SheetName.MoveToFolder}
        detents={MOVE_TO_FOLDER_SHEET_DETENTS}
        contentStyle={MOVE_TO_FOLDER_SHEET_CONTENT_STYLE}
        backgroundColor={getMoveToFolderSheetBackgroundColor(isDark, colors.bgApp)}
        grabber={false}
        accessibilityLabel="Move to"
      >
        <MoveToFolder
          mailboxes={mailboxes}
          selectedMailbox={selectedMailbox}
          onSelect={onSelectMoveToMailbox}
          onClose={() => void dismissSheet(SheetName.MoveToFolder)}
          onCreateFolder={() => void presentSheet(SheetName.CreateFolder)}
        />
      </BottomSheetComponent>
      <FilterBottomSheet />
      <CreateFolderBottomSheet name={SheetName.CreateFolder} backgroundColor={colors.bgSurfaceHovered} />
      <BottomSheetComponent
        name={SheetName.Password}
        detents={CONTENT_HEIGHT}
        accessibilityLabel="Unlock message"
        onDismiss={onPasswordClose}
      >
        <PasswordBottomSheet
          key={passwordEmailId}
          hint={selectedPasswordHint}
          onSubmit={onPasswordSubmit}
          onClose={onPasswordClose}
        />
      </BottomSheetComponent>
      <BottomSheetComponent
        name={SheetName.ExpiredMessage}
        detents={CONTENT_HEIGHT}
        accessibilityLabel="Message is expired"
      >
        <ExpiredMessageBottomSheet onClose={onExpiredMessageClose} />
      </BottomSheetComponent>
    </>
  );
});

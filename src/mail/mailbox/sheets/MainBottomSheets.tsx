/*
 * Gathers the sheets of the main screen and connects them to navigation, the theme and the
 * handlers that come from opening a message. A folder tapped in the move sheet is reported to
 * onSelectMoveToMailbox, and then that sheet is dismissed. The row for a new folder presents the
 * sheet CreateFolder, which closes itself by the same name.
 */
import { useNavigation } from '@react-navigation/native';
import { memo } from 'react';
import { MailboxAliasesSheet } from '@/addresses';
import { ExpiredMessageBottomSheet, PasswordBottomSheet, SecureV2VPasswordBottomSheet } from '@/mail/sealed';
import { Paths } from '@/navigation/paths';
import { ProfileBottomSheet } from '@/settings/profile';
import { useAppSelector } from '@/store/hooks';
import { AS_HIGH_AS_CONTENT, BottomSheetComponent, dismissSheet, presentSheet, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { FilterBottomSheet } from '../filter/FilterBottomSheet';
import type { MessageOpening } from '../opening/useMessageOpening';
import { CreateFolderBottomSheet } from './CreateFolderBottomSheet';
import { MoveToFolder } from './MoveToFolder';
import { MoveToFolderBottomSheet } from './MoveToFolderBottomSheet';

/**
 * Takes the sheets part of MessageOpening as it is, so the values for the password and expired
 * sheets are passed in by the parent and not kept here.
 */
type MainBottomSheetsProps = MessageOpening['sheets'] & {
  /**
   * Gets only the id of the chosen folder. Which messages move there is for the parent to know.
   */
  onSelectMoveToMailbox: (mailboxId: string) => void;
};

/** The sheets of the main screen. Other components open them by name. */
export const MainBottomSheets = memo(function MainBottomSheets({
  v2v,
  selectedPasswordHint,
  passwordEmailId,
  onPasswordClose,
  onPasswordSubmit,
  onExpiredMessageClose,
  onSelectMoveToMailbox,
}: MainBottomSheetsProps) {
  const { colors } = useTheme();
  const navigation = useNavigation();
  // The password form has the message's id as its key, so React builds it anew for another message
  // and no state of the previous one remains. onPasswordClose is given to the form and to the
  // sheet's dismissal, so it has to suit both ways of closing.
  return (
    <>
      <ProfileBottomSheet
        navigation={navigation}
        onSettingsPress={() => navigation.navigate(Paths.Settings)}
      />
      <MoveToFolderBottomSheet name={SheetName.MoveToFolder}>
        <FolderChoice onSelect={onSelectMoveToMailbox} />
      </MoveToFolderBottomSheet>
      <FilterBottomSheet />
      <MailboxAliasesSheet />
      <CreateFolderBottomSheet name={SheetName.CreateFolder} backgroundColor={colors.bgSurfaceHovered} />
      <BottomSheetComponent
        name={SheetName.Password}
        detents={AS_HIGH_AS_CONTENT}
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
        detents={AS_HIGH_AS_CONTENT}
        accessibilityLabel="Message is expired"
      >
        <ExpiredMessageBottomSheet onClose={onExpiredMessageClose} />
      </BottomSheetComponent>
      <SecureV2VPasswordBottomSheet {...v2v} />
    </>
  );
});

/**
 * A component of its own, because folders change with each message that is read: only the open sheet is drawn again.
 */
function FolderChoice({ onSelect }: { onSelect: (mailboxId: string) => void }) {
  const mailboxes = useAppSelector((state) => state.mailbox.data);
  // MoveToFolder uses only its id to work out the targets, so a new record with the same id
  // doesn't compute them again.
  const selectedMailbox = useAppSelector((state) => state.mailbox.selected);
  // Choosing a folder dismisses this sheet, but asking for a new folder doesn't dismiss it here.
  return (
    <MoveToFolder
      mailboxes={mailboxes}
      selectedMailbox={selectedMailbox}
      onSelect={onSelect}
      onClose={() => void dismissSheet(SheetName.MoveToFolder)}
      onCreateFolder={() => void presentSheet(SheetName.CreateFolder)}
    />
  );
}

/*
 * Mounts the sheets of the encryption flow side by side and connects each to the handles and
 * callbacks that `useEncryptionSheets` returns. It keeps no state and decides no order of steps: a
 * press goes to a callback of the flow, which works on the sheets through their handles. The
 * calendar is a sibling of the password form, not its child, so a picked date goes to the flow
 * rather than straight to the form.
 */
import { memo } from 'react';
import { DatePickerBottomSheet } from '@/ui/datePicker';
import { BottomSheetComponent } from '@/ui/sheets';
import { ComposerEncryptionBottomSheet } from './ComposerEncryptionBottomSheet';
import { ComposerEncryptionInfoBottomSheet } from './ComposerEncryptionInfoBottomSheet';
import { PasswordEncryptionBottomSheet } from './PasswordEncryptionBottomSheet';
import type { useEncryptionSheets } from './useEncryptionSheets';
import { V2VPasswordBottomSheet } from './V2VPasswordBottomSheet';

/**
 * Declared once per module, so that a render doesn't hand the sheets new arrays.
 */
const ACCOUNT_PASSWORD_DETENTS = [0.9];
const MAIL_PASSWORD_DETENTS = [0.95];

/** The sheets in which the user chooses how the letter is encrypted. */
export const EncryptionSheets = memo(function EncryptionSheets({
  handles: { types, info, accountPassword, mailPassword, calendar },
  encryption,
  passwordSettings,
  earliestExpiration,
  initialExpiration,
  ...flow
}: ReturnType<typeof useEncryptionSheets>['sheets']) {
  // The handlers read `.current` when pressed, because the handles are still empty during the
  // first render. Closing the account password sheet just dismisses it, while leaving or
  // cancelling the mail password goes through the flow's own callbacks.
  return (
    <>
      <ComposerEncryptionBottomSheet
        sheetRef={types}
        selectedType={encryption.encryptionType}
        isLocked={encryption.isLocked}
        onSelect={flow.select}
        onOpenInfo={flow.openInfo}
      />
      <ComposerEncryptionInfoBottomSheet sheetRef={info} onBack={() => flow.goBack(info.current)} />
      <BottomSheetComponent
        ref={accountPassword}
        detents={ACCOUNT_PASSWORD_DETENTS}
        accessibilityLabel="Enable Secure Mode"
      >
        <V2VPasswordBottomSheet
          onSubmit={flow.proveAccountPassword}
          onBack={() => flow.goBack(accountPassword.current)}
          onClose={() => void accountPassword.current?.dismiss()}
        />
      </BottomSheetComponent>
      <BottomSheetComponent
        ref={mailPassword}
        detents={MAIL_PASSWORD_DETENTS}
        accessibilityLabel="Encrypting by password"
      >
        <PasswordEncryptionBottomSheet
          savedData={passwordSettings}
          onSubmit={flow.setMailPassword}
          onBack={flow.leaveMailPassword}
          onClose={flow.cancelMailPassword}
          onOpenDatePicker={flow.openCalendar}
        />
      </BottomSheetComponent>
      <DatePickerBottomSheet
        ref={calendar}
        title="SET DATE & TIME"
        initialDate={initialExpiration}
        minDate={earliestExpiration}
        onDateSelect={flow.setExpiration}
      />
    </>
  );
});

/*
 * Connects the list of addresses to the sheets around it: creating an address, checking access and
 * the profile. Creation needs the key in the store, so without it the list is closed and access is
 * asked for first. Steps that move or close the list are awaited before the next sheet opens.
 */
import { useRef } from 'react';
import { useStore } from 'react-redux';
import type { StoreState } from '@/store/state';
import { BottomSheetComponent, dismissSheet, presentSheet, resizeSheet, SheetName } from '@/ui/sheets';
import { AccessGate, type AccessGateHandle } from '../AccessGate';
import type { CreateAliasFormValues } from '../creation/useCreateAliasForm';
import { useXpubUnlock } from '../creation/useXpubUnlock';
import { AliasesBottomSheet } from './AliasesBottomSheet';
import { CreateAddressSheets, type CreateAddressSheetsHandle } from './CreateAddressSheets';

const DETENTS = [0.5];

const CREATE_ALIAS = {
  title: 'Create alias',
  description: 'To create an alias, you need to verify your access to the account.',
  message: 'Confirm access to create an alias',
};

const close = () => dismissSheet(SheetName.Aliases);
/**
 * Index 0 is the only entry in `DETENTS`, half the height.
 */
const moveDown = () => resizeSheet(SheetName.Aliases, 0);

/** The mailbox's sheet of addresses, with the sheets for a new address and for the password. */
export function MailboxAliasesSheet({ initialStep }: { initialStep?: CreateAliasFormValues['step'] }) {
  const { getState } = useStore<StoreState>();
  const gate = useRef<AccessGateHandle>(null);
  const creation = useRef<CreateAddressSheetsHandle>(null);

  const openCreation = async () => {
    await moveDown();
    creation.current?.open();
  };
  const { askAndUnlock } = useXpubUnlock({
    place: 'mailboxSheet',
    gate,
    texts: CREATE_ALIAS,
    onUnlocked: openCreation,
  });
  // The key is read when the button is pressed, not when the page is drawn. With a key the
  // creation sheets open above the list; without one, `askAndUnlock` takes over and continues with
  // `openCreation` once unlocked.
  const create = async () => {
    if (getState().user.xpub) return openCreation();
    await close();
    askAndUnlock();
  };

  return (
    <>
      <BottomSheetComponent accessibilityLabel="Aliases" detents={DETENTS} name={SheetName.Aliases}>
        <AliasesBottomSheet
          beginsWithCreation={initialStep === 'name' || initialStep === 'hmm'}
          onClose={close}
          onCreatePress={create}
          onProfilePress={async () => {
            // The profile is a sheet too, so the list has to be gone before it is presented.
            await close();
            void presentSheet(SheetName.Profile);
          }}
        />
      </BottomSheetComponent>
      <CreateAddressSheets ref={creation} initialStep={initialStep} onCreated={moveDown} />
      <AccessGate ref={gate} />
    </>
  );
}

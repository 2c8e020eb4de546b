/*
 * Lists the account's signatures and opens one sheet for both adding and editing. The list and its
 * `isRead` flag come from the store, while the query supplies the error and the means to try
 * again. Until the signatures have been read, a note takes the place of the list, and the footer
 * stays empty unless the request has failed. Pressing a row presents the sheet with that
 * signature; the footer button presents it with undefined.
 */
import { useRef } from 'react';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FRESH_AND_LIVE } from '@/api/freshAnswers';
import { useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { Button } from '@/ui/controls';
import {
  Page,
  RowDivider,
  SettingsCardRow,
  SettingsGroup,
  type SubjectSheetHandle,
  tryAgain,
  UnreadNote,
} from '@/ui/pages';
import { showErrorToast } from '@/ui/toasts';
import { useGetAliasesQuery } from '../aliases/aliasApi';
import { GroupHeading } from '../GroupHeading';
import { getKnownAddresses } from '../known/known';
import type { SignatureRecord } from '../types';
import { describeUse } from './aliasAssignment';
import { ManageSignatureSheet } from './ManageSignatureSheet';
import { useGetSignaturesQuery } from './signatureApi';
import { SIGNATURE_ERRORS, SIGNATURES_LIMIT } from './signatures';
import { useSignaturesEnabled } from './useSignaturesEnabled';

/** Settings: the account's signatures. */
export function Signatures() {
  const signatures = useAppSelector((state) => state.signature.data);
  const sheet = useRef<SubjectSheetHandle<SignatureRecord | undefined>>(null);
  // Called for its request alone: the result isn't used here, and the rows take their addresses
  // from `getKnownAddresses`.
  useGetAliasesQuery();
  const reading = useGetSignaturesQuery(undefined, FRESH_AND_LIVE);
  // The page's bottom padding exceeds the height of the fade by 20: an inset of 34 gives 154 and
  // 134. The last row can thus be scrolled clear of the fade.
  const { bottom } = useSafeAreaInsets();
  // Takes precedence over an error: once the signatures have been read, a failed later request
  // leaves the list and "Add new" in place.
  const isRead = useAppSelector((state) => state.signature.isRead);
  const hasFailed = !!reading.error;

  // The limit is checked on the press, so the button stays enabled and the user learns the reason
  // from the toast. Having exactly `SIGNATURES_LIMIT` signatures already blocks another one.
  const add = () => {
    if (signatures.length >= SIGNATURES_LIMIT) showErrorToast(SIGNATURE_ERRORS.LIMIT);
    else sheet.current?.present(undefined);
  };
  return (
    <Page
      contentContainerStyle={{ paddingBottom: bottom + 120 }}
      fadeHeight={bottom + 100}
      footer={
        (isRead || hasFailed) && (
          <Button fullWidth {...(isRead ? { onPress: add, title: 'Add new' } : tryAgain(reading))} />
        )
      }
      title="Signatures"
    >
      {!isRead ? (
        <UnreadNote hasFailed={hasFailed} />
      ) : (
        <SettingsGroup>
          {signatures.length > 0 ? (
            <SignatureList
              onPress={(signature) => sheet.current?.present(signature)}
              signatures={signatures}
            />
          ) : (
            <GroupHeading text="Appears at the end of every email you send" title="Add signature" />
          )}
        </SettingsGroup>
      )}
      <ManageSignatureSheet ref={sheet} />
    </Page>
  );
}

interface SignatureListProps {
  signatures: readonly SignatureRecord[];
  onPress: (signature: SignatureRecord) => void;
}

/**
 * Rendered only if there is at least one signature, so the switch that enables signatures doesn't
 * show for an empty list.
 */
function SignatureList({ signatures, onPress }: SignatureListProps) {
  // Null while the addresses aren't known. The rows then get an empty list, and `describeUse`
  // falls back to the raw alias ids.
  const aliases = useAppSelector(getKnownAddresses);
  const [isEnabled, setEnabled] = useSignaturesEnabled();
  return (
    <>
      <SettingsCardRow
        label="Enable signature"
        subtitle="Appears automatically at the end of every email you send"
        toggle={{ value: isEnabled, onValueChange: (value) => void setEnabled(value) }}
      />
      <RowDivider />
      <GroupHeading text="Manage existing signatures and create new" title="Your signatures" />
      {signatures.map((signature) => (
        <SettingsCardRow
          key={signature.id}
          label={signature.name || 'Signature'}
          leading={<Avatar name={signature.name || 'S'} />}
          onPress={() => onPress(signature)}
          showChevron
          subtitle={describeUse(signature, aliases ?? [])}
        />
      ))}
    </>
  );
}

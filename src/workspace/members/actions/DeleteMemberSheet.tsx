/*
 * Asks the owner of the screen's callbacks to delete a member, after offering an address for that
 * member's future mail. A parent calls `present` through the ref; the member is kept in state and
 * `Deletion` draws the question. `Deletion` loads the possible addresses and opens a second sheet
 * to pick one. Confirming only calls `onConfirm`: the parent makes the request, reports it by
 * `isSubmitting` and closes the sheet through `dismiss`.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { MessageSheet, SettingsCardRow, SettingsGroup, type SubjectSheetHandle } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useMemberForwardAddresses } from '../../organization/useWorkspace';
import type { WorkspaceMemberRecord } from '../../types';
import { DELETE_MEMBER_COPY } from '../list/listTexts';
import { type ForwardAddressChoice, ForwardAddressPickerSheet } from './ForwardAddressPickerSheet';

export interface DeleteMemberSheetHandle {
  present: (member: WorkspaceMemberRecord) => void;
  /** With an id, closes only if the sheet still asks about that member. */
  dismiss: (memberId?: string) => void;
}

interface DeleteMemberSheetProps {
  ref: Ref<DeleteMemberSheetHandle>;
  /** The sheet can't be closed while true. */
  isSubmitting: boolean;
  /**
   * Without an id, no address has been chosen and the mail isn't to be forwarded.
   */
  onConfirm: (member: WorkspaceMemberRecord, forwardToAddressId?: string) => void;
}

/** Asks whether to delete a member, and which address receives their future mail. */
export function DeleteMemberSheet({ ref, isSubmitting, onConfirm }: DeleteMemberSheetProps) {
  const { colors } = useTheme();
  const sheet = useRef<BottomSheetHandle>(null);
  // Undefined until the first `present`, so the sheet has no content before then. Closing doesn't
  // clear it.
  const [member, setMember] = useState<WorkspaceMemberRecord>();
  const dismiss = () => void sheet.current?.dismissStack();
  useImperativeHandle(ref, () => ({
    present: (subject) => {
      setMember(subject);
      void sheet.current?.present();
    },
    // Without an id the default is the current member, so the sheet closes. If it has moved on
    // from member A to B, a late `dismiss` for A does nothing and the question about B stays.
    dismiss: (memberId = member?.id) => {
      if (memberId === member?.id) dismiss();
    },
  }));
  return (
    <MessageSheet
      ref={sheet}
      backgroundColor={colors.bgApp}
      isHeld={isSubmitting}
      testID="workspace-users-delete-sheet"
      title={DELETE_MEMBER_COPY.title}
    >
      {member && (
        <Deletion
          isSubmitting={isSubmitting}
          member={member}
          onCancel={dismiss}
          onConfirm={(addressId) => onConfirm(member, addressId)}
        />
      )}
    </MessageSheet>
  );
}

interface DeletionProps {
  member: WorkspaceMemberRecord;
  isSubmitting: boolean;
  onConfirm: (forwardToAddressId?: string) => void;
  onCancel: () => void;
}

/**
 * Holds the choice of address until it is confirmed. Forwarding is optional, so confirming works
 * even while the addresses are loading or if they couldn't be loaded.
 */
function Deletion({ member, isSubmitting, onConfirm, onCancel }: DeletionProps) {
  const { colors } = useTheme();
  const picker = useRef<SubjectSheetHandle<ForwardAddressChoice>>(null);
  const { addresses, isLoading, error } = useMemberForwardAddresses(member.id);
  // Only the id is kept; the address is looked up in the current list at each render, so the row
  // and `onConfirm` agree on it.
  const [selectedId, setSelectedId] = useState<string>();
  // An address that is no longer in the list can't receive mail.
  const selected = addresses.find(({ addressId }) => addressId === selectedId);
  // With nothing to choose from, or while the deletion runs, the row loses both its press handler
  // and its chevron.
  const canPick = !isSubmitting && !isLoading && !error && addresses.length > 0;

  // A chosen address comes first, so it stays visible while the list is loaded again or if that
  // fails. An empty list and a list without a choice share the same text.
  const describeForwarding = () => {
    if (selected) return selected.address;
    if (isLoading) return DELETE_MEMBER_COPY.forwardLoading;
    return error ? DELETE_MEMBER_COPY.forwardLoadFailed : DELETE_MEMBER_COPY.forwardNone;
  };

  // "Cancel" does nothing during the deletion, in line with the sheet being held. The picker
  // reports only an id, through `setSelectedId`.
  return (
    <>
      <Typography ellipsizeMode="middle" numberOfLines={1} weight="500">
        {member.domainAddress}
      </Typography>
      <Typography color={colors.textSecondary} variant="description">
        {DELETE_MEMBER_COPY.description}
      </Typography>
      <View style={styles.forwarding}>
        <View style={styles.caption}>
          <Typography color={colors.textTertiary} variant="caption">
            {DELETE_MEMBER_COPY.forwardLabel}
          </Typography>
          <Typography color={colors.textTertiary} variant="caption">
            {DELETE_MEMBER_COPY.forwardOptional}
          </Typography>
        </View>
        <SettingsGroup caption={DELETE_MEMBER_COPY.forwardHint}>
          <SettingsCardRow
            label={describeForwarding()}
            labelColor={selected ? colors.textPrimary : colors.textSecondary}
            onPress={canPick ? () => picker.current?.present({ addresses, selectedId }) : undefined}
            showChevron={canPick}
          />
        </SettingsGroup>
      </View>
      <Button
        fullWidth
        loading={isSubmitting}
        onPress={() => onConfirm(selected?.addressId)}
        testID="workspace-users-delete-confirm"
        title={DELETE_MEMBER_COPY.confirm}
      />
      <Button
        fullWidth
        onPress={isSubmitting ? undefined : onCancel}
        title={DELETE_MEMBER_COPY.cancel}
        variant="text"
      />
      <ForwardAddressPickerSheet ref={picker} onSelect={setSelectedId} />
    </>
  );
}

const styles = StyleSheet.create({
  forwarding: { gap: 8, marginTop: 8, marginBottom: 8 },
  caption: { flexDirection: 'row', justifyContent: 'space-between', paddingHorizontal: 16 },
});

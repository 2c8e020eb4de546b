/*
 * Renders the card with a member's authenticator app and security keys, or a single "Disabled" row
 * if there are none. The delete button of a row only calls ask of useSecondFactorDeletion with its
 * target. That hook then runs the question, the password check and the request, and its
 * verification props drive the password sheet rendered at the end of the card.
 */
import { Fragment } from 'react';
import { StyleSheet } from 'react-native';
import { SecurePasswordVerification } from '@/auth/lock';
import { Button } from '@/ui/controls';
import { RowDivider, SettingsCardRow } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { WorkspaceSectionCard } from '../../kit';
import type { WorkspaceMemberRecord } from '../../types';
import { describeSecurityKey, hasMemberTotp, MEMBER_SECOND_FACTOR_COPY } from './secondFactors';
import { useSecondFactorDeletion } from './useSecondFactorDeletion';

interface MemberSecondFactorCardProps {
  member: WorkspaceMemberRecord;
  /**
   * Without it, neither the delete buttons nor the password sheet are rendered. The disabled prop,
   * in contrast, keeps the buttons visible but blocks them.
   */
  canDelete: boolean;
  disabled: boolean;
}

/** Lists a member's second factors. The owner can delete one that the member has lost. */
export function MemberSecondFactorCard({ member, canDelete, disabled }: MemberSecondFactorCardProps) {
  const { colors } = useTheme();
  const deletion = useSecondFactorDeletion(member);
  // A record without the list is treated like a member without keys.
  const keys = member.webauthnKeys ?? [];
  const hasTotp = hasMemberTotp(member.configuredSecondFactorType);

  // All buttons have the same title, so the label for screen readers adds the name, as in "Delete
  // Blue". One running deletion blocks the buttons of all rows.
  const renderDeleteButton = (name: string, testID: string, onPress: () => void) =>
    canDelete ? (
      <Button
        accessibilityLabel={`${MEMBER_SECOND_FACTOR_COPY.delete} ${name}`}
        disabled={disabled || deletion.isDeleting}
        onPress={onPress}
        size="small"
        style={styles.delete}
        testID={testID}
        title={MEMBER_SECOND_FACTOR_COPY.delete}
        variant="secondary"
      />
    ) : undefined;

  // Dividers stand only between rows: with an authenticator app and two keys, both keys get one
  // above them; without the app, only the second key does.
  return (
    <WorkspaceSectionCard testID="workspace-member-second-factor" title={MEMBER_SECOND_FACTOR_COPY.title}>
      {!hasTotp && keys.length === 0 && (
        <SettingsCardRow label={MEMBER_SECOND_FACTOR_COPY.disabled} labelColor={colors.textTertiary} />
      )}
      {hasTotp && (
        <SettingsCardRow
          label={MEMBER_SECOND_FACTOR_COPY.authenticator}
          right={renderDeleteButton(
            MEMBER_SECOND_FACTOR_COPY.authenticator,
            'workspace-member-delete-totp',
            () => deletion.ask({ kind: 'totp' }),
          )}
        />
      )}
      {keys.map((key, place) => (
        <Fragment key={key.id}>
          {(hasTotp || place > 0) && <RowDivider />}
          <SettingsCardRow
            label={key.name}
            right={renderDeleteButton(key.name, 'workspace-member-delete-key', () =>
              deletion.ask({ kind: 'key', keyId: key.id }),
            )}
            subtitle={describeSecurityKey(key)}
          />
        </Fragment>
      ))}
      {canDelete && <SecurePasswordVerification {...deletion.verification} />}
    </WorkspaceSectionCard>
  );
}

const styles = StyleSheet.create({ delete: { height: 36 } });

/*
 * Lists a member's aliases for reading only, and shows nothing if there are none. An alias is
 * greyed out if it is inactive or the member is deleted, but only an inactive one gets a badge.
 */
import { Fragment } from 'react';
import { RowDivider, SettingsCardRow } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { StatusBadge, WorkspaceSectionCard } from '../../kit';
import type { WorkspaceMemberRecord } from '../../types';
import { MEMBER_CARD_COPY } from '../form/formTexts';

export function MemberAliases({ member }: { member: WorkspaceMemberRecord }) {
  const { colors } = useTheme();
  const aliases = member.aliases ?? [];
  if (aliases.length === 0) return null;
  return (
    <WorkspaceSectionCard
      caption={MEMBER_CARD_COPY.aliasesCaption}
      testID="workspace-member-aliases"
      title={MEMBER_CARD_COPY.aliasesTitle}
    >
      {aliases.map(({ id, name, address, active }, place) => {
        // A name of spaces alone becomes empty, so the address moves up to the label and the
        // second line is dropped. With " Sales " the label is "Sales" and the address stands
        // below.
        const title = name?.trim();
        return (
          <Fragment key={id}>
            {place > 0 && <RowDivider />}
            <SettingsCardRow
              label={title || address}
              labelColor={member.deleted || !active ? colors.textTertiary : undefined}
              right={
                active ? undefined : <StatusBadge label={MEMBER_CARD_COPY.aliasInactive} tone="neutral" />
              }
              subtitle={title ? address : undefined}
            />
          </Fragment>
        );
      })}
    </WorkspaceSectionCard>
  );
}

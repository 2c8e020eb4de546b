/*
 * Draws the overview of the security page from the deletion state and two flags. 'active' offers
 * the deletion, 'scheduled' shows the end of access with a button to restore, and 'deleting' shows
 * a notice. The success card and the danger zone are decided beside these three cases. No state is
 * held here: a press calls a callback from the props, and the parent answers with new props.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { Glyph } from '@/ui/icons';
import { SettingsCardRow } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { NeutralNotice, StatusBadge, WorkspaceSectionCard } from '../kit';
import type { WorkspaceDeletionState } from './deletionState';
import {
  DELETION_IN_PROGRESS,
  RESTORE_SUCCESS,
  SCHEDULED_DELETION,
  SECURITY_OVERVIEW,
} from './deletionTexts';

interface SecurityOverviewProps {
  deletionState: WorkspaceDeletionState;
  /**
   * Text that is ready to show. It is used only in the 'scheduled' case, where it is built into
   * the description.
   */
  accessUntil: string;
  isRestoring: boolean;
  /**
   * Not checked against the deletion state here, so the parent must set it only when the card fits
   * the section below it.
   */
  showRestored: boolean;
  /**
   * Asks for the danger zone, but 'deleting' overrules it.
   */
  showDestroy: boolean;
  onDelete: () => void;
  onDestroy: () => void;
  onRestore: () => void;
  onGoToDashboard: () => void;
}

/**
 * The conditions are independent, so several blocks can appear together: 'scheduled' with
 * showDestroy draws the restore block and the danger zone below it, while 'deleting' with
 * showDestroy draws only the notice, provided that showRestored is false.
 */
export function SecurityOverview(props: SecurityOverviewProps) {
  const { deletionState, accessUntil, isRestoring, showRestored, showDestroy } = props;
  const { colors } = useTheme();
  const texts = SECURITY_OVERVIEW;
  return (
    <>
      {showRestored && <RestoreSuccessCard onGoToDashboard={props.onGoToDashboard} />}
      {deletionState === 'active' && (
        <WorkspaceSectionCard
          caption={texts.organizationCaption}
          testID="security-delete-section"
          title={texts.organizationSection}
        >
          <SettingsCardRow
            label={texts.deleteRow}
            onPress={props.onDelete}
            showChevron
            subtitle={texts.deleteRowSubtitle}
          />
        </WorkspaceSectionCard>
      )}
      {deletionState === 'scheduled' && (
        <View style={styles.block} testID="security-restore-section">
          <WorkspaceSectionCard
            title={texts.organizationSection}
            titleRight={<StatusBadge label={SCHEDULED_DELETION.badge} tone="warning" />}
          >
            <View style={styles.texts}>
              <Typography weight="600">{SCHEDULED_DELETION.title}</Typography>
              <Typography color={colors.textSecondary} testID="security-access-until" variant="body2">
                {SCHEDULED_DELETION.buildDescription(accessUntil)}
              </Typography>
            </View>
          </WorkspaceSectionCard>
          <Button
            fullWidth
            loading={isRestoring}
            onPress={props.onRestore}
            testID="security-restore-organization"
            title={SCHEDULED_DELETION.restore}
          />
        </View>
      )}
      {deletionState === 'deleting' && (
        <NeutralNotice {...DELETION_IN_PROGRESS} testID="security-deleting" tone="danger" />
      )}
      {showDestroy && deletionState !== 'deleting' && (
        <WorkspaceSectionCard testID="security-danger-zone" title={texts.dangerSection}>
          <SettingsCardRow
            label={texts.destroyRow}
            labelColor={colors.statusErrorMessage}
            onPress={props.onDestroy}
            showChevron
            subtitle={texts.destroyRowSubtitle}
          />
        </WorkspaceSectionCard>
      )}
    </>
  );
}

/**
 * The card appears without a press on it, so the polite live region lets a screen reader announce
 * it once it has finished speaking.
 */
export function RestoreSuccessCard({ onGoToDashboard }: { onGoToDashboard: () => void }) {
  const { colors } = useTheme();
  return (
    <View
      accessibilityLiveRegion="polite"
      style={[styles.restored, { backgroundColor: colors.bgSurface }]}
      testID="security-restored"
    >
      <View style={[styles.mark, { backgroundColor: colors.statusSuccessBg }]}>
        <Glyph name="check" size={28} color={colors.statusSuccess} />
      </View>
      <Typography accessibilityRole="header" align="center" font="secondary" variant="h3" weight="600">
        {RESTORE_SUCCESS.title}
      </Typography>
      <Typography align="center" color={colors.textSecondary}>
        {RESTORE_SUCCESS.message}
      </Typography>
      <Button
        fullWidth
        onPress={onGoToDashboard}
        size="medium"
        testID="security-go-to-dashboard"
        title={RESTORE_SUCCESS.action}
        variant="outlined"
      />
    </View>
  );
}

/**
 * The radius of the mark is half its side, 28 of 56, which makes it a circle; the glyph of 28
 * leaves 14 on each side.
 */
const styles = StyleSheet.create({
  block: { gap: 16 },
  texts: { gap: 6, padding: 16 },
  restored: { alignItems: 'center', gap: 12, padding: 20, borderRadius: 20 },
  mark: { width: 56, height: 56, borderRadius: 28, alignItems: 'center', justifyContent: 'center' },
});

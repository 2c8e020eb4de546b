/*
 * Draws the two forms that lead to the end of an organisation: the choice of how to delete it, and
 * the entry of the seed phrase. Both are controlled by their props: values come in, changes go out
 * through callbacks, and nothing is stored here, so the parent must pass each changed value back.
 * Both end in the same pair of buttons, one to keep the organisation and one to go on.
 */
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { SeedPhraseInput } from '@/ui/inputs';
import { SettingsCardRow, SettingsGroup } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { NeutralNotice } from '../kit';
import {
  DELETE_ACTIONS,
  DELETE_CHOOSE_STEP,
  getDeleteActionLabel,
  SEED_FIELD_LABEL,
  SEED_FIELD_PLACEHOLDER,
} from './deletionTexts';

interface DeleteChooseStepProps {
  /**
   * Sets the toggle and also selects the label of the action button, so the two change together.
   */
  deleteImmediately: boolean;
  onDeleteImmediatelyChange: (immediately: boolean) => void;
  onContinue: () => void;
  onKeep: () => void;
}

export function DeleteChooseStep(props: DeleteChooseStepProps) {
  const { deleteImmediately, onDeleteImmediatelyChange, onContinue, onKeep } = props;
  const { colors } = useTheme();
  return (
    <>
      <Typography color={colors.textSecondary}>{DELETE_CHOOSE_STEP.description}</Typography>
      <View testID="delete-organization-immediately">
        <SettingsGroup>
          <SettingsCardRow
            label={DELETE_CHOOSE_STEP.immediateLabel}
            subtitle={DELETE_CHOOSE_STEP.immediateSubtitle}
            toggle={{ value: deleteImmediately, onValueChange: onDeleteImmediatelyChange }}
          />
        </SettingsGroup>
      </View>
      <Ways
        actionLabel={getDeleteActionLabel(deleteImmediately)}
        actionTestID="org-delete-continue-button"
        onAction={onContinue}
        onKeep={onKeep}
      />
    </>
  );
}

interface SeedConfirmStepProps {
  description: string;
  /**
   * When it is absent, no notice is drawn and the description comes first.
   */
  warning?: { title: string; message: string };
  seed: string;
  error: string;
  onSeedChange: (seed: string) => void;
  actionLabel: string;
  isSubmitting: boolean;
  onSubmit: () => void;
  onKeep: () => void;
  testID: string;
}

/**
 * Serves more than one kind of deletion: the texts, the optional warning and the test ID come from
 * the caller, while the seed field and its minimum of 12 words stay the same.
 */
export function SeedConfirmStep(props: SeedConfirmStepProps) {
  const { description, warning, seed, error, onSeedChange, testID } = props;
  const { colors } = useTheme();
  return (
    <View style={styles.step} testID={testID}>
      {warning && <NeutralNotice {...warning} tone="danger" />}
      <Typography color={colors.textSecondary}>{description}</Typography>
      <SeedPhraseInput
        error={error}
        label={SEED_FIELD_LABEL}
        minWords={12}
        onChangeText={onSeedChange}
        placeholder={SEED_FIELD_PLACEHOLDER}
        value={seed}
      />
      <Ways
        actionLabel={props.actionLabel}
        actionTestID="org-delete-confirm-button"
        isSubmitting={props.isSubmitting}
        onAction={props.onSubmit}
        onKeep={props.onKeep}
      />
    </View>
  );
}

interface WaysProps {
  actionLabel: string;
  actionTestID: string;
  /**
   * Optional because the choosing step sends nothing: left undefined, it neither disables the keep
   * button nor shows the action as loading.
   */
  isSubmitting?: boolean;
  onAction: () => void;
  onKeep: () => void;
}

/** The button that keeps the organisation is the prominent one. */
function Ways({ actionLabel, actionTestID, isSubmitting, onAction, onKeep }: WaysProps) {
  // During a submission the keep button is disabled, since the request is already under way, and
  // the action button shows the progress.
  return (
    <View style={styles.ways}>
      <Button
        disabled={isSubmitting}
        fullWidth
        onPress={onKeep}
        testID="org-delete-cancel-button"
        title={DELETE_ACTIONS.keep}
      />
      <Button
        fullWidth
        loading={isSubmitting}
        onPress={onAction}
        testID={actionTestID}
        title={actionLabel}
        variant="dangerText"
      />
    </View>
  );
}

const styles = StyleSheet.create({ step: { gap: 24 }, ways: { gap: 8 } });

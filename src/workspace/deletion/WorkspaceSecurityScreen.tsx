/*
 * Runs the security page as a sequence of steps held by one reducer: the overview, then either
 * choosing and confirming a deletion, or the destruction. The steps send events to the reducer,
 * and the deletion hook does the work and returns a result that is turned into the next event. The
 * workspace record decides what the overview shows, except shortly after a restore, when the
 * reducer's memory of the restored date takes precedence. Leaving a step is blocked while a
 * deletion or destruction is being submitted.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useMemo, useReducer, useRef } from 'react';
import { Keyboard } from 'react-native';
import type { RouteParams } from '@/navigation/paths';
import { VorlixAlert } from '@/ui/alerts';
import { useAsOfNow, useHaptics } from '@/ui/hooks';
import { useOwnBack, usePullToRefresh, WorkspaceScreen, withAccountScopedState } from '../kit';
import { useWorkspace } from '../organization/useWorkspace';
import { DeleteChooseStep, SeedConfirmStep } from './DeletionSteps';
import { formatWorkspaceDeletionAccessUntil, getWorkspaceDeletionState } from './deletionState';
import {
  DELETE_CHOOSE_STEP,
  DELETE_CONFIRM_STEP,
  DESTROY_STEP,
  ENABLE_WORKSPACE_DESTROY,
  getDeleteActionLabel,
  SECURITY_OVERVIEW,
  SECURITY_TITLE,
} from './deletionTexts';
import { SecurityOverview } from './SecurityOverview';
import { SECURITY_OVERVIEW_STEP, stepSecurity } from './securitySteps';
import { type StepResult, useOrganizationDeletion } from './useOrganizationDeletion';

type ScreenProps = NativeStackScreenProps<RouteParams, 'WorkspaceSecurity'>;

/** Keeps the button below the seed phrase visible above the keyboard. */
const ABOVE_KEYBOARD = 140;

const TITLES = {
  overview: SECURITY_TITLE,
  choose: DELETE_CHOOSE_STEP.title,
  confirm: DELETE_CONFIRM_STEP.title,
  destroy: DESTROY_STEP.title,
} as const;

/** The owner's page for deleting the organisation and restoring it. */
function SecurityPage({ navigation }: ScreenProps) {
  const organization = useWorkspace({ skipOverview: true });
  const { workspace, workspaceId, canAccess, role, isLoading, isFetching, error, refetch } = organization;
  // The role alone is not enough: without access the page counts as not owned, and the effect
  // below resets the steps.
  const isOwner = canAccess && role === 'owner';
  const pull = usePullToRefresh(isFetching, refetch);
  const haptics = useHaptics();
  const deletion = useOrganizationDeletion({ workspaceId, onStale: refetch });
  const { busy } = deletion;
  const [state, send] = useReducer(stepSecurity, SECURITY_OVERVIEW_STEP);
  // A restore is left out on purpose: it runs on the overview, and going back stays possible
  // meanwhile.
  const isSubmitting = busy === 'delete' || busy === 'destroy';
  const isLocked = state.step !== 'overview' || isSubmitting;

  // Another device may have given the ownership away: return to the overview.
  useEffect(() => {
    // A running submission is not interrupted. Since isSubmitting is a dependency, the check runs
    // again as soon as it ends.
    if (!isOwner && !isSubmitting) send({ type: 'reset' });
  }, [isOwner, isSubmitting]);

  // Turns the outcome of a submission into the next state: 'stay' changes nothing, 'seed-error'
  // vibrates and shows the message in the current step, 'left' empties the seed field, and 'close'
  // returns to the start.
  const apply = (result: StepResult) => {
    switch (result.type) {
      case 'stay':
        return;
      case 'seed-error':
        haptics.triggerError();
        return send({ type: 'complain', message: result.message });
      case 'left':
        return send({ type: 'type', seed: '' });
      case 'close':
        return send({ type: 'reset' });
    }
  };

  // Steps back within the page first, and leaves the page only from the overview. During a
  // submission it does nothing, so the result still finds its step.
  const goBack = () => {
    if (isSubmitting) return;
    Keyboard.dismiss();
    if (state.step !== 'overview') send({ type: 'back' });
    else if (navigation.canGoBack()) navigation.goBack();
  };
  // The handler is given only while going back needs special treatment; on an idle overview it is
  // undefined.
  useOwnBack(isLocked ? goBack : undefined);

  const keep = () => {
    if (isSubmitting) return;
    Keyboard.dismiss();
    send({ type: 'reset' });
  };
  const submitDelete = async () => {
    // The step also narrows the type: only after this check are the seed and the chosen mode known
    // to exist.
    if (state.step !== 'confirm') return;
    Keyboard.dismiss();
    apply(await deletion.submitDelete(state.seed, state.immediately));
  };
  /** Checking the seed phrase takes a while: ignore a second tap before the question appears. */
  const isAsking = useRef(false);
  const submitDestroy = () => {
    Keyboard.dismiss();
    // Refuses while any operation is running, a restore included, and while the question is
    // already open.
    if (state.step !== 'destroy' || busy || isAsking.current) return;
    // Kept for the whole exchange, so the phrase that is sent after the question is the one that
    // was checked before it.
    const { seed } = state;
    const check = deletion.checkDestroySeed(seed);
    // A failed check ends here with its own result, and the question is never asked.
    if ('result' in check) return apply(check.result);
    // Runs only from the destructive button. The owner found by the check is passed on, so the
    // request uses the same owner as the check.
    const destroy = async () => apply(await deletion.submitDestroy(seed, check.ownerUserId));
    const buttons = [
      { text: DESTROY_STEP.confirmCancel, style: 'cancel' as const },
      { text: DESTROY_STEP.confirmAction, style: 'destructive' as const, onPress: () => void destroy() },
    ];
    // A ref takes effect at once, whereas a state change would be seen only by the next render,
    // too late for a quick second tap. The dismissal of the alert clears it.
    isAsking.current = true;
    const onDismiss = () => {
      isAsking.current = false;
    };
    VorlixAlert.alert(DESTROY_STEP.confirmTitle, DESTROY_STEP.confirmMessage, buttons, { onDismiss });
  };

  const deletionScheduledAt = workspace?.deletionScheduledAt ?? null;
  const restored = state.step === 'overview' ? state.restored : null;
  // Once the record has lost its date, the service agrees with the restore, and the reducer is
  // told that the remembered date is no longer needed to hide an old one.
  useEffect(() => {
    if (restored && deletionScheduledAt === null) send({ type: 'confirmRestored' });
  }, [restored, deletionScheduledAt]);
  // After a restore, the old record may still have the date of deletion for a moment.
  const isJustRestored = restored !== null && restored === deletionScheduledAt;
  // If the remembered date equals the one in the record, the record is still the old one and
  // counts as 'active'. A different date is judged normally, so a deletion that was scheduled anew
  // is not hidden.
  const deletionState = useAsOfNow(() => (isJustRestored ? 'active' : getWorkspaceDeletionState(workspace)));
  const accessUntil = useMemo(
    () => formatWorkspaceDeletionAccessUntil(deletionScheduledAt),
    [deletionScheduledAt],
  );
  const restore = async () => {
    // Remembers the date from the render in which restoring began, which is what an outdated
    // record would still show. A falsy result leaves the overview unchanged.
    if (await deletion.restore()) send({ type: 'restore', deletionScheduledAt });
  };

  const renderStep = () => {
    switch (state.step) {
      // Both ways into a deletion are ignored while an operation is running, so a restore can't
      // overlap with a new request.
      case 'overview':
        return (
          <SecurityOverview
            accessUntil={accessUntil}
            deletionState={deletionState}
            isRestoring={busy === 'restore'}
            onDelete={() => busy || send({ type: 'askToDelete' })}
            onDestroy={() => busy || send({ type: 'askToDestroy' })}
            onGoToDashboard={() => navigation.popTo('WorkspaceDashboard')}
            onRestore={restore}
            showDestroy={ENABLE_WORKSPACE_DESTROY}
            showRestored={restored !== null && deletionState === 'active'}
          />
        );
      case 'choose':
        return (
          <DeleteChooseStep
            deleteImmediately={state.immediately}
            onContinue={() => send({ type: 'continue' })}
            onDeleteImmediatelyChange={(immediately) => send({ type: 'chooseImmediately', immediately })}
            onKeep={keep}
          />
        );
      case 'confirm':
        return (
          <SeedConfirmStep
            actionLabel={getDeleteActionLabel(state.immediately)}
            description={
              state.immediately
                ? DELETE_CONFIRM_STEP.immediateDescription
                : DELETE_CONFIRM_STEP.softDescription
            }
            error={state.error}
            isSubmitting={busy === 'delete'}
            onKeep={keep}
            onSeedChange={(seed) => send({ type: 'type', seed })}
            onSubmit={submitDelete}
            seed={state.seed}
            testID="delete-organization-dialog"
          />
        );
      case 'destroy':
        return (
          <SeedConfirmStep
            actionLabel={DESTROY_STEP.action}
            description={DESTROY_STEP.description}
            error={state.error}
            isSubmitting={busy === 'destroy'}
            onKeep={keep}
            onSeedChange={(seed) => send({ type: 'type', seed })}
            onSubmit={submitDestroy}
            seed={state.seed}
            testID="destroy-organization-dialog"
            warning={{ title: DESTROY_STEP.warningTitle, message: DESTROY_STEP.warningMessage }}
          />
        );
    }
  };

  // Loading, error and empty state are passed on only without a record. With one, a failed or
  // running refetch leaves the current step in place. Pulling to refresh is offered on the
  // overview alone.
  const isMissing = !workspace;
  return (
    <WorkspaceScreen
      {...(state.step === 'overview' && pull)}
      emptyMessage={SECURITY_OVERVIEW.emptyMessage}
      emptyTitle={SECURITY_OVERVIEW.emptyTitle}
      error={isMissing ? error : undefined}
      isEmpty={isMissing}
      isLoading={isMissing && isLoading}
      keyboardOffset={state.step === 'overview' ? undefined : ABOVE_KEYBOARD}
      onBack={goBack}
      onRetry={pull.onRefresh}
      section="security"
      step={state.step}
      testID="workspace-security"
      title={TITLES[state.step]}
    >
      {renderStep()}
    </WorkspaceScreen>
  );
}

/** With the active account, all that was typed and chosen here changes. */
export const WorkspaceSecurity = withAccountScopedState(SecurityPage);

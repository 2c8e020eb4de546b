/*
 * Shows a one-time password next to a form that sends an invitation, and ties leaving the page to
 * the end of that form's submission. The send button, the keyboard's send key and "Done" all go
 * through the same submit handler. Two refs outlive each submission: the address known for the
 * member and the address last tried. "Done" sets a leaving state, and an effect decides each time
 * the form comes to rest whether to submit again, leave or stay.
 */
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { waitForEnd } from '@/api/changes';
import { normalizeRecoveryEmail } from '@/auth/recoveryEmail/recoveryEmailValidation';
import { Button, Touchable } from '@/ui/controls';
import { useForm } from '@/ui/forms';
import { useStableCallback } from '@/ui/hooks';
import { SettingsField } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { showInfoToast, showSuccessToast } from '@/ui/toasts';
import { Typography } from '@/ui/typography';
import { sendMemberInviteLink } from '../flows/memberFlows';
import { showMemberFlowError } from '../flows/showMemberFlowError';
import { useMemberRequests } from '../flows/useMemberRequests';
import { ONE_TIME_PASSWORD_COPY } from '../form/formTexts';
import { MemberFormCard } from '../form/MemberFormCard';
import { MemberScrollView } from '../form/MemberScrollView';
import { OneTimePasswordField } from './OneTimePasswordField';
import type { ShownPassword } from './useShownPassword';

interface OneTimePasswordResultProps extends ShownPassword {
  description: string;
  /**
   * Fills the field at first and counts as known, so "Done" alone doesn't send an invitation to
   * it.
   */
  initialContactEmail?: string;
  onDone: () => void;
}

/**
 * Shows a new one-time password, the only time, with buttons to copy it and to send an invitation. "Done" sends the
 * invitation too if the user has typed an address, and leaves the page once it was sent.
 */
export function OneTimePasswordResult({
  memberId,
  password,
  isAccountCurrent,
  description,
  initialContactEmail = '',
  onDone,
}: OneTimePasswordResultProps) {
  const { colors } = useTheme();
  const { sendInvite } = useMemberRequests();
  // A ref, because the submit handler changes it and the decision about leaving must read the new
  // value without waiting for a render.
  const knownEmail = useRef(initialContactEmail);
  /** The address to which the last invitation was sent, successfully or not. */
  const tried = useRef('');
  const form = useForm({
    initial: { contactEmail: initialContactEmail },
    forgetsErrorsOnChange: true,
    onSubmit: async ({ contactEmail }, isAwaited) => {
      // Noted before the request, so a failed attempt counts as tried and "Done" doesn't repeat it
      // without end.
      tried.current = contactEmail;
      const invitation = sendMemberInviteLink({
        memberId,
        contactEmail,
        knownEmail: knownEmail.current,
        isCurrent: isAccountCurrent,
        sendInvite,
      });
      const end = await waitForEnd(invitation, (say) => showInfoToast(say('the invitation was sent')));
      if (end.kind === 'done') {
        // Must be set before the handler returns: once the form is no longer pending, the effect
        // below compares the typed address with this one.
        knownEmail.current = end.answer ?? '';
        showSuccessToast(ONE_TIME_PASSWORD_COPY.inviteSent);
      }
      // Only a failure gives the form an error. After an unclear end the known address is
      // unchanged too, so "Done" stays on the page if the typed address differs from it.
      return end.kind === 'failed' ? showMemberFlowError(end.error, isAwaited()) : undefined;
    },
  });
  // While this is empty nothing can be sent, and "Done" leaves at once.
  const address = normalizeRecoveryEmail(form.values.contactEmail);
  const canSend = address !== '' && !form.isPending;
  const send = () => {
    // The keyboard's send key calls this even when the button is disabled, so the condition is
    // checked here as well.
    if (canSend) void form.submit();
  };

  const [isLeaving, setLeaving] = useState(false);
  // A function, not a value, so that it reads the ref at the moment of the call. Both sides are
  // normalized, so spellings that normalize to the same address need no second invitation.
  const isToBeInvited = () => address !== '' && address !== normalizeRecoveryEmail(knownEmail.current);
  const leave = () => {
    if (!isToBeInvited()) return onDone();
    setLeaving(true);
    // Does nothing if a submission is under way; the effect takes over when that one ends.
    send();
  };
  const endLeaving = useStableCallback(() => {
    // Compares the texts as typed, since tried holds the value of the field and not the normalized
    // one.
    if (isToBeInvited() && tried.current !== form.values.contactEmail) {
      // Until now "Send" was at work for an earlier address.
      void form.submit();
      // The leaving state is kept, so the end of this second submission leads back here. By then
      // the address has been tried, and the branch isn't taken again.
      return;
    }
    // Unlocks the field and stops the button's spinner, which matters when the page stays after a
    // failure.
    setLeaving(false);
    if (!isToBeInvited()) onDone();
  });
  useEffect(() => {
    // Runs on the end of a submission, whether it went well or not; endLeaving tells the cases
    // apart.
    if (isLeaving && !form.isPending) endLeaving();
  }, [isLeaving, form.isPending, endLeaving]);
  return (
    <MemberScrollView testID="member-otp-result">
      <Typography color={colors.textSecondary}>{description}</Typography>
      <OneTimePasswordField password={password} />
      <MemberFormCard>
        <SettingsField
          {...form.field('contactEmail')}
          autoCapitalize="none"
          autoComplete="email"
          autoCorrect={false}
          editable={!isLeaving}
          keyboardType="email-address"
          label={ONE_TIME_PASSWORD_COPY.contactTitle}
          onSubmitEditing={send}
          placeholder={ONE_TIME_PASSWORD_COPY.contactPlaceholder}
          returnKeyType="send"
          rightElement={
            <Touchable
              accessibilityLabel={ONE_TIME_PASSWORD_COPY.send}
              aria-busy={form.isPending}
              disabled={!canSend}
              onPress={send}
              style={styles.send}
              testID="member-invite-send"
            >
              {form.isPending ? (
                <ActivityIndicator color={colors.textLink} size="small" />
              ) : (
                <Typography color={canSend ? colors.textLink : colors.textTertiary} weight="500">
                  {ONE_TIME_PASSWORD_COPY.send}
                </Typography>
              )}
            </Touchable>
          }
          testID="member-invite-email"
          textContentType="emailAddress"
        />
      </MemberFormCard>
      <Button
        fullWidth
        loading={isLeaving}
        onPress={leave}
        testID="member-otp-done"
        title={ONE_TIME_PASSWORD_COPY.done}
      />
    </MemberScrollView>
  );
}

/**
 * The minimum width keeps the button at least 64 wide when the small spinner takes the place of
 * the text.
 */
const styles = StyleSheet.create({
  send: { minWidth: 64, height: 48, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 12 },
});

/*
 * Holds the form in which the auto-reply is edited, and saves it. The fields start from the reply
 * the caller opened, or from the store's copy of it, which the query subscription fills. On submit
 * the fields become a whole reply again, which goes to `saveAutoReply` together with the reply as
 * the form showed it, so that changes can be told from what was left alone. The outcome is shown
 * by toasts and haptics.
 */
import { useMemo } from 'react';
import { tellEnd } from '@/api/changes';
import { FRESH_AND_LIVE } from '@/api/freshAnswers';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast, showInfoToast } from '@/ui/toasts';
import type { AutoreplySetting } from '../types';
import { getEnd, getStart, isPeriodOver } from './autoReplyPeriod';
import { autoreplyHtmlToText, autoreplyTextToHtml } from './autoReplyText';
import { autoreplyApi } from './autoreplyApi';
import { PERIOD_OVER, saveAutoReply } from './saveAutoReply';

/**
 * Turns a reply into field values. A missing start becomes the current time, so the field has a
 * date even where the reply has none.
 */
const startForm = (reply: AutoreplySetting | null) => ({
  start: (reply && getStart(reply)) || new Date().toISOString(),
  /** Empty: no last day. */
  end: (reply && getEnd(reply)) || '',
  /** Empty: all addresses. */
  addresses: reply?.addresses ?? [],
  subject: reply?.subject ?? '',
  message: autoreplyHtmlToText(reply?.message ?? ''),
  activates: false,
});

/** The form for the auto-reply. */
export function useAutoReplyForm(opened: AutoreplySetting | null) {
  const leaveScreen = useLeaveScreen();
  const dispatch = useAppDispatch();
  const { triggerError, triggerLight } = useHaptics();
  autoreplyApi.endpoints.getAutoreply.useQuerySubscription(undefined, FRESH_AND_LIVE);
  const held = useAppSelector(({ settings }) => settings.autoreply);
  // With nothing opened, the form starts blank even if the store holds a reply. Otherwise the
  // store's copy takes over as soon as it has a message.
  const reply = opened && held?.message ? held : opened;
  // Without the memo, a reply that has no start would get a new current time on each render, and
  // the stored values would keep changing.
  const stored = useMemo(() => startForm(reply), [reply]);

  const form = useForm({
    initial: stored,
    stored,
    // A last day that has passed is an error only when the reply is being switched on; otherwise
    // it can be saved. An empty end doesn't count as passed.
    check: ({ message, activates, end }) => ({
      message: message.trim() === '' ? 'Auto-reply message is required' : undefined,
      end: activates && isPeriodOver({ end }) ? PERIOD_OVER : undefined,
    }),
    // The field for the days may be scrolled out of sight, so its error is a toast.
    onWrong: ({ end }) => end && showErrorToast(end),
    forgetsErrorsOnChange: true,
    onSubmit: async (values, isAwaited) => {
      // Used for the submitted values and for the stored ones, so that untouched fields come out
      // equal on both sides. `enabled` is taken from the submitted values in both cases, which is
      // why `before` sets its own.
      const write = ({ message, start, end, addresses, subject }: typeof values): AutoreplySetting => ({
        enabled: values.activates || (reply?.enabled ?? false),
        // If the text is unchanged, keep the original HTML with its links and colours.
        html: (message === stored.message && reply?.html) || autoreplyTextToHtml(message.trim()),
        text: message.trim(),
        start,
        end: end || null,
        addresses,
        subject: subject.trim() || 'Autoreply',
      });
      // "Save & activate" switches it on, also if another device has switched it off since.
      const enabled = !values.activates && reply?.enabled === true;
      // `start` is the reply's own date, or null, and not the current time that the form filled
      // in. Such a filled-in start therefore differs from `before` and counts as changed.
      const before = reply ? { ...write(stored), enabled, start: getStart(reply) } : undefined;
      const end = await dispatch(saveAutoReply(write(values), before));
      await tellEnd(end, {
        done: () => {
          triggerLight();
          if (isAwaited()) leaveScreen();
        },
        failed: () => {
          triggerError();
          showErrorToast('Failed to save auto-reply settings');
        },
        unknown: (say) => showInfoToast(say('the auto-reply was saved')),
      });
    },
  });
  const save = ({ activates }: { activates: boolean }) => {
    // Must come before submitting, as the check and the written reply both read it. Setting false
    // matters too: it clears a true left by an earlier attempt that failed.
    form.set('activates', activates);
    void form.submit();
  };
  return { form, save };
}

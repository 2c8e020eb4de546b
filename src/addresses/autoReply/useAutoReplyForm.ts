import { useMemo } from 'react';
import { FRESH_AND_LIVE } from '@/api/anew';
import { useLeaveScreen } from '@/navigation/useLeaveScreen';
import { useAppDispatch, useAppSelector } from '@/store/hooks';
import { useForm } from '@/ui/forms';
import { useHaptics } from '@/ui/hooks';
import { showErrorToast } from '@/ui/toasts';
import type { AutoreplySetting } from '../types';
import { getEnd, getStart, settleEnd } from './autoReplyPeriod';
import { autoreplyHtmlToText, autoreplyTextToHtml } from './autoReplyText';
import { autoreplyApi } from './autoreplyApi';
import { saveAutoReply } from './saveAutoReply';

const startForm = (reply: AutoreplySetting | null) => ({
  start: (reply && getStart(reply)) || new Date().toISOString(),
  /** Empty for none. */
  end: (reply && getEnd(reply)) || '',
  /** Empty until the user or the reply names some: then all addresses answer. */
  addresses: reply?.addresses ?? [],
  subject: reply?.subject ?? '',
  message: autoreplyHtmlToText(reply?.message ?? ''),
  activates: false,
});

/** The reply as it is being written. `allIds` are the addresses that can answer. */
export function useAutoReplyForm(opened: AutoreplySetting | null, allIds: readonly string[]) {
  const leaveScreen = useLeaveScreen();
  const dispatch = useAppDispatch();
  const { triggerError, triggerLight } = useHaptics();
  // What is saved replaces the whole reply, also what another device has made of it.
  autoreplyApi.endpoints.getAutoreply.useQuerySubscription(undefined, FRESH_AND_LIVE);
  const held = useAppSelector(({ settings }) => settings.autoreply);
  const reply = opened && held?.message ? held : opened;
  const stored = useMemo(() => startForm(reply), [reply]);

  const form = useForm({
    initial: stored,
    stored,
    check: ({ message }) => (message.trim() === '' ? { message: 'Auto-reply message is required' } : {}),
    forgetsErrorsOnChange: true,
    onSubmit: async (values, isAwaited) => {
      const message = values.message.trim();
      // What was written elsewhere keeps its links and colours until its text changes.
      const keptHtml = values.message === stored.message ? reply?.html : '';
      const written: AutoreplySetting = {
        enabled: values.activates || (reply?.enabled ?? false),
        html: keptHtml || autoreplyTextToHtml(message),
        text: message,
        start: values.start,
        end: settleEnd(values.start, values.end),
        addresses: getSelection(values.addresses),
        subject: values.subject.trim() || 'Autoreply',
      };
      const outcome = await dispatch(saveAutoReply(written));
      if (outcome === 'refused') {
        triggerError();
        showErrorToast('Failed to save auto-reply settings');
      } else if (outcome === 'saved') {
        triggerLight();
        if (isAwaited()) leaveScreen();
      }
    },
  });
  const getSelection = (chosen: string[]) => (chosen.length > 0 ? chosen : [...allIds]);

  const save = ({ activates }: { activates: boolean }) => {
    form.set('activates', activates);
    void form.submit();
  };
  return { form, selection: getSelection(form.values.addresses), save };
}

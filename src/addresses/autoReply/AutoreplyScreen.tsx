/*
 * Shows the auto-reply held in the store and leads to its editor. The query reports whether
 * reading failed, while the reply itself is taken from the settings state. From there the page has
 * three forms: no reply known yet, a reply without a message, which is offered for setup, and a
 * written one with its switch and preview. Only the first form offers a retry, so a failed refresh
 * doesn't hide a reply that is already known.
 */
import { useNavigation } from '@react-navigation/native';
import { useMemo } from 'react';
import { FRESH_AND_LIVE } from '@/api/freshAnswers';
import { Paths } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { Page, RowDivider, SettingsCardRow, SettingsGroup, tryAgain, UnreadNote } from '@/ui/pages';
import { GroupHeading } from '../GroupHeading';
import { getKnownAddresses } from '../known/known';
import type { AutoreplySetting } from '../types';
import { describePeriod } from './autoReplyPeriod';
import { describeSenders, getAnsweringAliases, getPreview } from './autoReplySummary';
import { useGetAutoreplyQuery } from './autoreplyApi';
import { ReplyAvatar } from './ReplyAvatar';
import { useAutoReplySwitch } from './useAutoReplySwitch';

/** Settings: shows the auto-reply and switches it on and off. */
export function Autoreply() {
  const navigation = useNavigation();
  const reply = useAppSelector(({ settings }) => settings.autoreply);
  const reading = useGetAutoreplyQuery(undefined, FRESH_AND_LIVE);
  const hasFailed = !!reading.error;

  // Without the stored reply, "Set up" could overwrite it: show only an error or the loading state.
  if (!reply) {
    // While the first reading still runs there is no footer; the retry button appears once it has
    // failed.
    return (
      <Page footer={hasFailed && <Button fullWidth {...tryAgain(reading)} />} title="Auto-reply">
        <UnreadNote hasFailed={hasFailed} />
      </Page>
    );
  }

  // A reply with an empty message counts as not written. The editor then gets null as its data and
  // opens as "Set auto-reply", not as "Edit auto-reply".
  const written = reply.message ? reply : null;
  const edit = () => navigation.navigate(Paths.SetAutoreply, { edit: !!written, data: written });
  return (
    <Page
      footer={<Button fullWidth onPress={edit} title={written ? 'Edit auto-reply' : 'Set up auto-reply'} />}
      title="Auto-reply"
    >
      <SettingsGroup>
        {written ? (
          <WrittenReply onPress={edit} reply={written} />
        ) : (
          <GroupHeading
            text="Answers everyone who writes to you while you are away"
            title="Set up auto-reply"
          />
        )}
      </SettingsGroup>
    </Page>
  );
}

/**
 * The written reply with its switch, its senders and a preview; pressing the preview opens the
 * editor.
 */
function WrittenReply({ reply, onPress }: { reply: AutoreplySetting; onPress: () => void }) {
  const { isFocused } = useNavigation();
  // The callback opens the editor only while this screen is focused. Called after the user has
  // moved on, it does nothing instead of navigating away from another screen.
  const toggle = useAutoReplySwitch(reply, () => isFocused() && onPress());
  const addresses = useAppSelector(getKnownAddresses);
  // Addresses that aren't known yet count as an empty list here, so the row can be drawn before
  // they arrive.
  const aliases = useMemo(() => getAnsweringAliases(addresses ?? []), [addresses]);
  return (
    <>
      <SettingsCardRow
        label="Send auto-reply"
        subtitle="Replies automatically to all incoming messages"
        toggle={{ value: reply.enabled, onValueChange: (value) => void toggle(value) }}
      />
      <RowDivider />
      <GroupHeading text={`Sent from ${describeSenders(reply.addresses, aliases)}`} title="Your auto-reply" />
      <SettingsCardRow
        label={describePeriod(reply)}
        leading={<ReplyAvatar />}
        onPress={onPress}
        showChevron
        subtitle={getPreview(reply)}
        subtitleLines={3}
      />
    </>
  );
}

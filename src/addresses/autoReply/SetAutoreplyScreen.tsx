/*
 * Edits the auto-reply in one form that the period rows, the sender card and the text inputs all
 * share. The route brings the reply to edit, or null for a new one. Dates are changed by
 * PeriodGroup, senders by the picker sheet, and both write back with form.set; nothing leaves the
 * screen until a button calls save. An empty address list in the form stands for all aliases, so
 * it is expanded before it is shown or handed to the picker.
 */
import { type RouteProp, useRoute } from '@react-navigation/native';
import { useMemo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RouteParams } from '@/navigation/paths';
import { useAppSelector } from '@/store/hooks';
import { Avatar } from '@/ui/avatar';
import { Button, Touchable } from '@/ui/controls';
import { DatePickerBottomSheet, type DatePickerHandle } from '@/ui/datePicker';
import { Glyph } from '@/ui/icons';
import { FieldLabel, Input } from '@/ui/inputs';
import { Page, RowDivider, SettingsCardRow, SettingsGroup, type SubjectSheetHandle } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useGetAliasesQuery } from '../aliases/aliasApi';
import { areAddressesKnown } from '../aliases/awaitAddresses';
import { getKnownAddresses } from '../known/known';
import type { AliasRecord } from '../types';
import { AliasPickerBottomSheet } from './AliasPickerBottomSheet';
import { endPickedDay, isPeriodOver, keepEnd, startPickedDay, writeShortDay } from './autoReplyPeriod';
import { getAnsweringAliases } from './autoReplySummary';
import { ReplyAvatar } from './ReplyAvatar';
import { PERIOD_OVER } from './saveAutoReply';
import { useAutoReplyForm } from './useAutoReplyForm';

const EXAMPLE = "e.g.\nThanks for your email! I'm away until 12 August and will reply as soon as I'm back.";

/** Edits the auto-reply: its days, the addresses that send it, and its text. */
export function SetAutoreply() {
  const { params } = useRoute<RouteProp<Pick<RouteParams, 'SetAutoreply'>>>();
  // Null opens the form for a new reply and also changes the title.
  const reply = params?.data ?? null;
  const addresses = useAppSelector(getKnownAddresses);
  const aliases = useMemo(() => getAnsweringAliases(addresses ?? []), [addresses]);
  const picker = useRef<SubjectSheetHandle<readonly string[]>>(null);
  // The result is not used here: the call keeps the alias query subscribed while the screen is
  // open, and the list is read through getKnownAddresses.
  useGetAliasesQuery();

  const { form, save } = useAutoReplyForm(reply);
  const { activates, message } = form.values;
  // With no addresses in the form, every answering alias is selected. For aliases a, b and c an
  // empty list becomes [a, b, c], so the picker opens with all three ticked.
  const selection = form.values.addresses.length > 0 ? form.values.addresses : aliases.map(({ id }) => id);
  // Two buttons share one pending form, and `activates` tells which of them started it. While a
  // save with activation runs, isBusy(true) puts the spinner on "Save & activate" and
  // isIdle(false) disables "Save without activating".
  const isBusy = (withActivation: boolean) => form.isPending && activates === withActivation;
  // An empty or blank message disables the buttons too, so a reply without text can't be saved
  // from here.
  const isIdle = (withActivation: boolean) =>
    message.trim() === '' || (form.isPending && activates !== withActivation);
  return (
    <Page title={reply ? 'Edit auto-reply' : 'Set auto-reply'}>
      <PeriodGroup form={form} />
      <View>
        <FieldLabel label="Send from" />
        <SenderCard
          aliases={aliases}
          onPress={() => picker.current?.present(selection)}
          selection={selection}
        />
      </View>
      <View>
        <Input {...form.field('subject')} label="Subject" optional placeholder="e.g. Out of office" />
        <Input
          {...form.field('message')}
          inputStyle={styles.message}
          label="Auto-reply message"
          multiline
          numberOfLines={5}
          placeholder={EXAMPLE}
        />
      </View>
      <View style={styles.buttons}>
        {reply?.enabled ? (
          <Button
            disabled={isIdle(false)}
            fullWidth
            loading={isBusy(false)}
            onPress={() => save({ activates: false })}
            title="Save changes"
          />
        ) : (
          <>
            <Button
              disabled={isIdle(true)}
              fullWidth
              loading={isBusy(true)}
              onPress={() => save({ activates: true })}
              title="Save & activate"
            />
            <Button
              disabled={isIdle(false)}
              fullWidth
              loading={isBusy(false)}
              onPress={() => save({ activates: false })}
              title="Save without activating"
              variant="text"
            />
          </>
        )}
      </View>
      <AliasPickerBottomSheet ref={picker} aliases={aliases} onApply={(ids) => form.set('addresses', ids)} />
    </Page>
  );
}

/**
 * The two date rows with their pickers. The start is always set, while an empty string as the end
 * means that the reply has no last day.
 */
function PeriodGroup({ form }: Pick<ReturnType<typeof useAutoReplyForm>, 'form'>) {
  const { colors } = useTheme();
  const { start, end } = form.values;
  // Taken anew on each render, so the limits of the pickers and the check for a past end move on
  // with the clock.
  const now = new Date();
  const isOver = isPeriodOver({ end });
  // A new start can collide with the chosen end, so both are set together: keepEnd decides from
  // the new start and the old end what the end becomes.
  const setStart = (picked: string) => {
    const begin = startPickedDay(picked);
    form.set('start', begin);
    form.set('end', keepEnd(begin, end));
  };
  const startPicker = useRef<DatePickerHandle>(null);
  const endPicker = useRef<DatePickerHandle>(null);
  // The start may not be later than the end, except when the end has already passed: such a
  // maximum would lie before the minimum of now and leave no day to pick. The end may not be
  // earlier than the start or now, whichever is later: with a start next Monday the end begins
  // there, with a start last week it begins today.
  return (
    <SettingsGroup caption="Choose when the auto-reply starts and stops.">
      <SettingsCardRow
        label="Start from"
        onPress={() => startPicker.current?.present()}
        showChevron
        value={writeShortDay(start, { withYear: true })}
      />
      <RowDivider />
      <SettingsCardRow
        label="Stop at"
        onPress={() => endPicker.current?.present()}
        showChevron
        value={end ? writeShortDay(end, { withYear: true }) : 'Optional'}
      />
      {isOver && (
        <Typography
          accessibilityRole="alert"
          color={colors.statusErrorMessage}
          style={styles.over}
          variant="caption"
        >
          {PERIOD_OVER}
        </Typography>
      )}
      <DatePickerBottomSheet
        ref={startPicker}
        initialDate={start}
        maxDate={end && !isOver ? new Date(end) : undefined}
        minDate={now}
        onDateSelect={setStart}
        title="Start from"
      />
      <DatePickerBottomSheet
        ref={endPicker}
        clearable={end !== ''}
        initialDate={end || start}
        minDate={Date.parse(start) > now.getTime() ? new Date(start) : now}
        onDateClear={() => form.set('end', '')}
        onDateSelect={(picked) => form.set('end', endPickedDay(picked))}
        title="Stop at"
      />
    </SettingsGroup>
  );
}

interface SenderCardProps {
  aliases: readonly AliasRecord[];
  /**
   * Ids of the chosen aliases, already expanded: the card takes them literally and doesn't read an
   * empty list as "all".
   */
  selection: readonly string[];
  onPress: () => void;
}

/**
 * Sums up the senders and opens the picker. It can't be pressed until the addresses are known,
 * since the picker would have nothing complete to offer.
 */
function SenderCard({ aliases, selection, onPress }: SenderCardProps) {
  const { colors } = useTheme();
  // A single sender is shown by itself, with its own avatar. If several are selected, or the one
  // id isn't in the list, this is undefined and describe supplies the texts.
  const only = selection.length === 1 ? aliases.find(({ id }) => id === selection[0]) : undefined;
  // An alias without a name shows its address as title and subtitle alike.
  const [title, subtitle] = only ? [only.name || only.address, only.address] : describe(aliases, selection);
  return (
    <Touchable
      accessibilityLabel={`Send from, ${title}, ${subtitle}`}
      disabled={!areAddressesKnown(aliases)}
      onPress={onPress}
      style={[styles.sender, { backgroundColor: colors.bgSurface }]}
    >
      {only ? <Avatar isInactive={!only.active} name={title} /> : <ReplyAvatar />}
      <View style={styles.texts}>
        <Typography numberOfLines={1}>{title}</Typography>
        <Typography color={colors.textTertiary} numberOfLines={1} variant="body2">
          {subtitle}
        </Typography>
      </View>
      <Glyph color={colors.iconSecondary} name="chevron-right" size={20} />
    </Touchable>
  );
}

/**
 * Title and subtitle for a selection that isn't shown as a single alias. Until the addresses are
 * known the subtitle says "Loading...", because a count taken from an incomplete list would
 * mislead.
 */
function describe(aliases: readonly AliasRecord[], selection: readonly string[]): [string, string] {
  const areKnown = areAddressesKnown(aliases);
  // Only the lengths are compared, which is enough as long as the selection holds distinct ids
  // from this list: 3 of 3 gives "All aliases" and "3 addresses included".
  if (selection.length === aliases.length) {
    return ['All aliases', areKnown ? `${aliases.length} addresses included` : 'Loading...'];
  }
  // A part of the list is told by its number only: 2 of 5 gives "2 aliases".
  return [`${selection.length} aliases`, areKnown ? 'Tap to change the selection' : 'Loading...'];
}

const styles = StyleSheet.create({
  over: { paddingHorizontal: 16, paddingBottom: 10 },
  message: { minHeight: 130 },
  buttons: { gap: 8 },
  sender: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 16, borderRadius: 20 },
  texts: { flex: 1 },
});

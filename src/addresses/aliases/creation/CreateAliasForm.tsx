/*
 * Shows one step of creating an address: two cards to choose the kind, the hide-my-email fields,
 * or the alias fields. The values, the current step and the submit call belong to the form that is
 * passed in, and nothing is kept here. A caller can replace both the step and the presses that
 * change it. The alias fields also read the domain and the used slots from the store.
 */
import type { ReactNode } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { selectAliasDomainSuffix } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { Button, Touchable } from '@/ui/controls';
import { Glyph, type GlyphName } from '@/ui/icons';
import { EmailInput, Input } from '@/ui/inputs';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { useAliases } from '../useAliases';
import { AliasProgressBar } from './AliasProgressBar';
import { HideMyEmailFields } from './HideMyEmailFields';
import type { AliasForm, CreateAliasFormValues } from './useCreateAliasForm';

interface CreateAliasFormProps {
  form: AliasForm;
  /** Shows this step instead of the form's own. */
  forcedStep?: CreateAliasFormValues['step'];
  /** By default these three change the form's own step. */
  onHideMyEmailPress?: () => void;
  onAliasTypePress?: () => void;
  onBackToTypePress?: () => void;
  /**
   * Called from the bar with the used slots, which can't be pressed without it.
   */
  onAliasesInfoPress?: () => void;
}

/** Asks for the kind of address first, then for its fields. */
export function CreateAliasForm({
  form,
  forcedStep = form.values.step,
  onHideMyEmailPress = () => form.set('step', 'hmm'),
  onAliasTypePress = () => form.set('step', 'name'),
  onBackToTypePress = () => form.set('step', 'type'),
  onAliasesInfoPress,
}: CreateAliasFormProps) {
  // Closes the keyboard before the step changes, because going back removes the input that it
  // belongs to.
  const withoutKeyboard = (act: () => void) => () => {
    Keyboard.dismiss();
    act();
  };
  // The forced step decides alone what is shown. The default presses change only the form's own
  // step, so a caller that forces a step has to pass its own presses for the cards and "Back" to
  // have a visible effect.
  if (forcedStep === 'type') {
    return (
      <View style={styles.form}>
        <TypeCard
          icon="mask"
          onPress={withoutKeyboard(onHideMyEmailPress)}
          subtitle="Private address for sign-ups generated randomly"
          title="Hide-my-email"
        />
        <TypeCard
          icon="at"
          onPress={withoutKeyboard(onAliasTypePress)}
          subtitle="Custom address, more controlled and reusable"
          title="Alias"
        />
      </View>
    );
  }
  // Each step other than "type" and "hmm" ends up with the alias fields.
  return (
    <View style={styles.form}>
      {forcedStep === 'hmm' ? (
        <HideMyEmailFields form={form} labelPlaceholder="Shopping, newsletters, socials" />
      ) : (
        <AliasFields form={form} onAliasesInfoPress={onAliasesInfoPress} />
      )}
      <Button fullWidth onPress={withoutKeyboard(onBackToTypePress)} title="Back" variant="secondary" />
    </View>
  );
}

/**
 * The label joins both texts, so a screen reader announces the card as one item: "Alias, Custom
 * address, more controlled and reusable".
 */
function TypeCard(card: {
  icon: GlyphName;
  title: string;
  subtitle: string;
  onPress: () => void;
}): ReactNode {
  const { colors } = useTheme();
  return (
    <Touchable
      accessibilityLabel={`${card.title}, ${card.subtitle}`}
      onPress={card.onPress}
      style={[styles.card, { backgroundColor: colors.bgSurfaceHovered }]}
    >
      <View style={[styles.badge, { backgroundColor: colors.bgSurface }]}>
        <Glyph color={colors.staticViolet} name={card.icon} />
      </View>
      <View style={styles.cardTexts}>
        <Typography weight="500">{card.title}</Typography>
        <Typography color={colors.textTertiary} variant="body2">
          {card.subtitle}
        </Typography>
      </View>
      <Glyph color={colors.iconSecondary} name="chevron-right" size={20} />
    </Touchable>
  );
}

/**
 * The fields of a regular alias. A full account disables "Create" here, whereas HideMyEmailFields
 * doesn't look at the limit.
 */
function AliasFields({
  form,
  onAliasesInfoPress,
}: Pick<CreateAliasFormProps, 'form' | 'onAliasesInfoPress'>) {
  const domain = useAppSelector(selectAliasDomainSuffix);
  // An unknown limit hides only the bar; the button follows isAliasesFull either way.
  const { maxAliasesCount, isAliasesFull, isLimitKnown } = useAliases();
  // The stored count includes the main address: 4 counted addresses are 3 used slots, and a count
  // of 0 stays 0 instead of becoming -1. Unlike aliasesCount in countAliasSlots, the number isn't
  // cut to the limit.
  const usedSlots = useAppSelector(({ alias }) => Math.max(0, alias.defaultAliasesCount - 1));
  return (
    <>
      <EmailInput
        {...form.field('username')}
        domain={domain}
        isBottomSheet
        label="Username"
        placeholder="jane.doe"
      />
      <Input {...form.field('name')} isBottomSheet label="Name (publicly visible)" placeholder="Jane Doe" />
      {isLimitKnown && (
        <AliasProgressBar
          containerStyle={styles.slots}
          currentCount={usedSlots}
          maxCount={maxAliasesCount}
          onPress={onAliasesInfoPress}
        />
      )}
      <Button
        disabled={isAliasesFull}
        fullWidth
        loading={form.isPending}
        onPress={() => {
          Keyboard.dismiss();
          // Nothing waits for the promise here: progress comes back through form.isPending.
          void form.submit();
        }}
        title="Create"
      />
    </>
  );
}

const styles = StyleSheet.create({
  form: { gap: 8 },
  card: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 76, padding: 16, borderRadius: 20 },
  badge: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  cardTexts: { flex: 1 },
  slots: { marginVertical: 8, paddingVertical: 4 },
});

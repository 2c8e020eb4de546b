/*
 * Turns an optional label into a generated address that the user can see before creating it. The
 * address is never typed: an effect writes it to the form's username, and the preview reads it
 * from there. The label lives in the form as well, so this component has no state of its own.
 */
import { useEffect } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { selectAliasDomainSuffix } from '@/accounts/userSelectors';
import { useAppSelector } from '@/store/hooks';
import { Button } from '@/ui/controls';
import { Input } from '@/ui/inputs';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { generateHideMyEmail } from './hideMyEmail';
import type { AliasForm } from './useCreateAliasForm';

interface HideMyEmailFieldsProps {
  form: AliasForm;
  labelPlaceholder: string;
}

/** Asks for a label and shows the generated address, which changes with every character of the label. */
export function HideMyEmailFields({ form, labelPlaceholder }: HideMyEmailFieldsProps) {
  const { colors } = useTheme();
  const domain = useAppSelector(selectAliasDomainSuffix);
  const { set, values, isPending } = form;
  const { hmmLabel, username } = values;
  // React runs the cleanup before each new run as well as on unmounting, so with a new label the
  // username is first emptied, then set, and the generated name wins. `set` must stay the same
  // function between renders, or each write would start the effect again.
  useEffect(() => {
    set('username', generateHideMyEmail(hmmLabel));
    // The generated name must not stay in the form if the user goes back and chooses "Alias".
    return () => set('username', '');
  }, [set, hmmLabel]);

  // Until the effect has run, the username is empty: the box says "Generating..." and "Create" is
  // disabled, so nothing can be submitted without an address.
  return (
    <>
      <Input
        {...form.field('hmmLabel')}
        isBottomSheet
        label="Label (optional)"
        placeholder={labelPlaceholder}
      />
      <View style={styles.address}>
        <Typography variant="body2" weight="500">
          Your hide-my-email address
        </Typography>
        <View style={[styles.box, { backgroundColor: colors.bgSurfaceHovered }]}>
          <Typography accessibilityLiveRegion="polite" numberOfLines={1} style={styles.text}>
            {username ? username + domain : 'Generating...'}
          </Typography>
        </View>
      </View>
      <Button
        disabled={!username}
        fullWidth
        loading={isPending}
        onPress={() => {
          Keyboard.dismiss();
          void form.submit();
        }}
        title="Create"
      />
    </>
  );
}

const styles = StyleSheet.create({
  address: { gap: 8, marginBottom: 8 },
  box: { minHeight: 52, justifyContent: 'center', paddingHorizontal: 16, borderRadius: 12 },
  text: { fontSize: 16 },
});

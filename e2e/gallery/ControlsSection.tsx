/*
 * Lays out the app's controls in their variants and states for comparison on one screen. Each
 * button variant has a row with its normal, loading and disabled look; sizes, icons, long labels,
 * switches, loaders and glass controls follow. The only state kept here belongs to the first
 * switch, and the other controls get fixed props.
 */
import { type ReactNode, useState } from 'react';
import { View } from 'react-native';
import {
  Button,
  type ButtonVariant,
  RainbowLoader,
  SafeLinearGradient,
  Skeleton,
  Switch,
} from '@/ui/controls';
import { GlassControl, GlassIconButton } from '@/ui/glass';
import { Glyph } from '@/ui/icons';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * Each entry serves as variant, title and row key, so it must be unique. The type rejects a
 * misspelt variant but does not notice one that is absent, so a new variant has to be added here
 * by hand.
 */
const variants: ButtonVariant[] = ['primary', 'secondary', 'outlined', 'text', 'danger', 'dangerText'];

/**
 * Wraps what does not fit: two buttons of width 240 need 492 with the gap of 12, so in a narrower
 * row the second moves down.
 */
function Row({ children }: { children: ReactNode }) {
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 }}>{children}</View>
  );
}

export function ControlsSection() {
  // Button icons are passed as finished elements, so their colour is picked here from the theme.
  const { colors } = useTheme();
  // Starts as true and is fed back through onValueChange, so the first switch follows its presses.
  const [isOn, setOn] = useState(true);
  return (
    <>
      {variants.map((variant) => (
        <Row key={variant}>
          <Button title={variant} variant={variant} />
          <Button title={variant} variant={variant} loading />
          <Button title={variant} variant={variant} disabled />
        </Row>
      ))}
      <Row>
        <Button
          title="Medium"
          size="medium"
          leftIcon={<Glyph name="plus" color={colors.buttonPrimaryText} />}
        />
        <Button
          title="Small"
          size="small"
          rightIcon={<Glyph name="chevron-right" color={colors.buttonPrimaryText} />}
        />
        <Button title="A label that is a little too long" style={{ width: 240 }} />
        <Button title="A label that is a great deal too long for it" style={{ width: 240 }} />
      </Row>
      <Button title="Continue" fullWidth />
      <Row>
        <Switch accessibilityLabel="On" value={isOn} onValueChange={setOn} />
        <Switch accessibilityLabel="Off" />
        <Switch accessibilityLabel="Disabled" value disabled />
        <RainbowLoader />
        <RainbowLoader size={44} strokeWidth={4} spinning={false} />
        <SafeLinearGradient
          colors={['#5887FF', '#FFA0FB']}
          style={{ width: 60, height: 44, borderRadius: 8 }}
        />
      </Row>
      <Skeleton loading height={20} />
      <Row>
        <GlassIconButton icon="back" accessibilityLabel="Back" onPress={() => {}} />
        <GlassControl accessibilityLabel="Edit">
          <Typography weight="500">Edit</Typography>
        </GlassControl>
        <GlassControl accessibilityLabel="Star" forceColorScheme="dark">
          <Glyph name="star" color="#FFFFFF" />
        </GlassControl>
        <GlassIconButton icon="apply" accessibilityLabel="Apply" fill="#0091FF" onPress={() => {}} />
      </Row>
    </>
  );
}

/*
 * Shows the headers, rows and icon tiles of the settings pages with fixed sample content. The
 * first group covers the forms of a row: a toggle, a value, a subtitle, custom content at either
 * end and a coloured label. The second group builds its rows from a table of workspace sections
 * and ends with the organization icon. The toggle is the only control that changes anything here.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { Avatar } from '@/ui/avatar';
import {
  SettingsCardRow,
  SettingsGlassHeader,
  SettingsGroup,
  SettingsItemIcon,
  SubSettingsHeader,
} from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import {
  ICON_TILE_BLUE,
  ICON_TILE_DARK,
  ICON_TILE_GRADIENT_UPGRADE,
  ICON_TILE_SKY,
  OrganizationIcon,
  RoleBadge,
  WorkspaceTileFallback,
} from '@/workspace/kit';

/**
 * Stands in where a handler has to be present but nothing should follow, such as the back buttons
 * and the rows that can be pressed.
 */
const noAction = () => {};

/**
 * Each entry has either a gradient or a color, never both. The const assertion keeps the section
 * names as literal types instead of widening them to string. The label is split off below and also
 * serves as key, so labels have to be unique; the rest of the entry is spread into the tile.
 */
const sections = [
  { section: 'dashboard', label: 'Dashboard', gradient: ICON_TILE_GRADIENT_UPGRADE },
  { section: 'domain', label: 'Domain', color: ICON_TILE_BLUE },
  { section: 'users', label: 'Users', color: ICON_TILE_BLUE },
  { section: 'billing', label: 'Billing', color: ICON_TILE_SKY },
  { section: 'security', label: 'Security', color: ICON_TILE_DARK },
] as const;

export function SettingsSection() {
  const { colors } = useTheme();
  // The row does not hold the value of the toggle: it gets this state and its setter, and without
  // the setter the switch would have no way to change it.
  const [isOn, setOn] = useState(true);
  // The negative margin lets the headers reach 16 beyond the parent on both sides, while the
  // groups below keep its width. Zero insets leave out the space that a header at the top of a
  // real screen would take.
  return (
    <>
      <View style={{ marginHorizontal: -16, gap: 16 }}>
        <SubSettingsHeader title="Privacy and security of your account" onBack={noAction} paddingTop={0} />
        <SubSettingsHeader
          title="Active sessions"
          onBack={noAction}
          paddingTop={0}
          rightWidth={72}
          right={<Typography weight="600">Edit</Typography>}
        />
        <SettingsGlassHeader title="Settings" onBack={noAction} topInset={0} />
      </View>
      <SettingsGroup caption="Vibration for key actions">
        <SettingsCardRow label="Haptic feedback" toggle={{ value: isOn, onValueChange: setOn }} />
        <SettingsCardRow label="Timezone" value="Europe/Amsterdam" showChevron onPress={noAction} />
        <SettingsCardRow
          label="A very long label that is cut to a single line"
          subtitle="The subtitle takes as many lines as it needs to say what it has to say"
          value="Some value"
        />
        <SettingsCardRow
          label="Anna"
          subtitle="anna@vorlix.example"
          leading={<Avatar name="Anna" />}
          right={<RoleBadge role="owner" />}
        />
        <SettingsCardRow label="Delete account" labelColor={colors.staticRed} onPress={noAction} />
      </SettingsGroup>
      <SettingsGroup>
        {sections.map(({ label, ...tile }) => (
          <SettingsCardRow
            key={label}
            label={label}
            leading={<SettingsItemIcon fallback={<WorkspaceTileFallback {...tile} />} />}
            onPress={noAction}
            showChevron
          />
        ))}
        <SettingsCardRow label="My organization" leading={<OrganizationIcon color={colors.textPrimary} />} />
      </SettingsGroup>
    </>
  );
}

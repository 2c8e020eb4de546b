/*
 * Draws the workspace sections as settings rows, with one block for each group that
 * groupWorkspaceSections returns. The look of a row comes from WORKSPACE_SECTION_ROWS, while a
 * press only reports the section, so navigation stays with the parent.
 */
import { View } from 'react-native';
import type { WorkspaceSection } from '@/accounts/workspaceRoles';
import { SettingsGroup, SettingsItemIcon } from '@/ui/pages';
import { WorkspaceTileFallback } from '@/workspace/kit';
import { NewSettingsItem } from './NewSettingsItem';
import { groupWorkspaceSections, WORKSPACE_SECTION_ROWS } from './workspaceRows';

interface BusinessSettingsListProps {
  sections: readonly WorkspaceSection[];
  onOpenSection: (section: WorkspaceSection) => void;
}

export function BusinessSettingsList({ sections, onOpenSection }: BusinessSettingsListProps) {
  // Groups are never empty, so group[0] exists and can serve as key and test id. Without sections
  // nothing is drawn.
  return groupWorkspaceSections(sections).map((group) => (
    <View key={group[0]} testID={`settings-business-group-${group[0]}`}>
      <SettingsGroup>
        {group.map((section) => {
          const row = WORKSPACE_SECTION_ROWS[section];
          // Shared by the symbol and its fallback, so the tile keeps its colours whichever of them
          // is shown.
          const tile = { color: row.tileColor, gradient: row.tileGradient };
          return (
            <NewSettingsItem
              key={section}
              title={row.title}
              icon={
                <SettingsItemIcon
                  symbol={row.symbol}
                  weight={row.symbolWeight}
                  {...tile}
                  fallback={<WorkspaceTileFallback section={section} {...tile} />}
                />
              }
              onPress={() => onOpenSection(section)}
              showDivider={section !== group.at(-1)}
            />
          );
        })}
      </SettingsGroup>
    </View>
  ));
}

import { type ReactNode, type Ref, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Button } from '@/ui/controls';
import { SearchInput } from '@/ui/forms';
import { SettingsGroup, SheetPage, SubjectSheet, type SubjectSheetHandle } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { AliasRecord } from '../types';
import { AliasChoiceRow } from './AliasChoiceRow';
import { findAliases, toggleId } from './findAliases';

interface Choice {
  ids: readonly string[];
  choose: (ids: readonly string[]) => void;
  isSearching: boolean;
}

export interface AliasPickerProps {
  /** Open it with the ids that are chosen already. */
  ref: Ref<SubjectSheetHandle<readonly string[]>>;
  title: string;
  backLabel: string;
  searchPlaceholder: string;
  aliases: readonly AliasRecord[];
  /** By alias id: why it can't be chosen. */
  obstacles?: ReadonlyMap<string, string>;
  /** Draws the row above the aliases that chooses all or none of them. */
  renderFirstRow: (choice: Choice) => ReactNode;
  emptyText?: string;
  needsOne?: boolean;
  onApply: (ids: string[]) => void;
}

/** Chooses some of the account's addresses. "Apply" hands them to the caller; closing the sheet changes nothing. */
export const AliasPicker = ({ ref, ...picker }: AliasPickerProps) => (
  <SubjectSheet ref={ref} title={picker.title}>
    {(chosenIds, close) => <Picker {...picker} chosenIds={chosenIds} onBack={close} />}
  </SubjectSheet>
);

interface PickerProps extends Omit<AliasPickerProps, 'ref'> {
  chosenIds: readonly string[];
  onBack: () => void;
}

function Picker({ chosenIds, onBack, aliases, obstacles, onApply, ...picker }: PickerProps) {
  const { colors } = useTheme();
  const [ids, setIds] = useState(chosenIds);
  const [typed, setTyped] = useState('');
  const found = findAliases(aliases, typed);
  const apply = () => {
    onApply([...ids]);
    onBack();
  };
  return (
    <SheetPage
      backLabel={picker.backLabel}
      footer={
        <Button disabled={picker.needsOne && ids.length === 0} fullWidth onPress={apply} title="Apply" />
      }
      onBack={onBack}
      title={picker.title}
    >
      <SearchInput onChangeText={setTyped} placeholder={picker.searchPlaceholder} value={typed} />
      <SettingsGroup>
        {picker.renderFirstRow({ ids, choose: setIds, isSearching: typed !== '' })}
        {found.map((alias) => (
          <AliasChoiceRow
            key={alias.id}
            alias={alias}
            isSelected={ids.includes(alias.id)}
            obstacle={obstacles?.get(alias.id)}
            // With obstacles, a dim avatar means "taken"; otherwise it means "switched off".
            isDimmed={obstacles ? obstacles.has(alias.id) : !alias.active}
            onPress={() => setIds(toggleId(ids, alias.id))}
          />
        ))}
        {found.length === 0 && picker.emptyText && (
          <Typography align="center" color={colors.textTertiary} style={styles.empty}>
            {picker.emptyText}
          </Typography>
        )}
      </SettingsGroup>
    </SheetPage>
  );
}

const styles = StyleSheet.create({ empty: { padding: 24 } });

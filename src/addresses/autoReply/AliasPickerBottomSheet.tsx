import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { Button } from '@/ui/controls';
import { SearchInput } from '@/ui/forms';
import { PageSheet, SettingsGroup, SheetPage } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { AliasChoiceRow, ChoiceRow } from '../aliases/AliasChoiceRow';
import { findAliases, toggleId } from '../aliases/findAliases';
import type { AliasRecord } from '../types';
import { ReplyAvatar } from './ReplyAvatar';

const TITLE = 'Send from';

export interface AliasPickerHandle {
  present: (selectedIds: readonly string[]) => void;
  dismiss: () => void;
}

interface AliasPickerBottomSheetProps {
  ref: Ref<AliasPickerHandle>;
  aliases: readonly AliasRecord[];
  onApply: (aliasIds: string[]) => void;
}

/** Which addresses answer. Nothing changes before it is applied. */
export function AliasPickerBottomSheet({ ref, ...picker }: AliasPickerBottomSheetProps) {
  const sheet = useRef<BottomSheetHandle>(null);
  const [selectedIds, setSelectedIds] = useState<readonly string[]>([]);
  const dismiss = () => void sheet.current?.dismiss();
  useImperativeHandle(ref, () => ({
    present: (ids) => {
      setSelectedIds(ids);
      void sheet.current?.present();
    },
    dismiss,
  }));
  return (
    <PageSheet ref={sheet} title={TITLE}>
      <Picker {...picker} initialIds={selectedIds} onBack={dismiss} />
    </PageSheet>
  );
}

interface PickerProps extends Omit<AliasPickerBottomSheetProps, 'ref'> {
  initialIds: readonly string[];
  onBack: () => void;
}

function Picker({ aliases, onApply, initialIds, onBack }: PickerProps) {
  const { colors } = useTheme();
  const [ids, setIds] = useState(initialIds);
  const [typed, setTyped] = useState('');
  const found = findAliases(aliases, typed);
  const apply = () => {
    onApply([...ids]);
    onBack();
  };
  return (
    <SheetPage
      backLabel="Back to auto-reply"
      footer={<Button disabled={ids.length === 0} fullWidth onPress={apply} title="Apply" />}
      onBack={onBack}
      title={TITLE}
    >
      <SearchInput onChangeText={setTyped} placeholder="Search aliases" value={typed} />
      <SettingsGroup>
        {aliases.length > 1 && typed === '' && (
          <ChoiceRow
            isSelected={ids.length === aliases.length}
            leading={<ReplyAvatar />}
            onPress={() => setIds(aliases.map(({ id }) => id))}
            subtitle={`${aliases.length} addresses included`}
            title="All aliases"
          />
        )}
        {found.map((alias) => (
          <AliasChoiceRow
            key={alias.id}
            alias={alias}
            isSelected={ids.includes(alias.id)}
            onPress={() => setIds(toggleId(ids, alias.id))}
          />
        ))}
        {found.length === 0 && (
          <Typography align="center" color={colors.textTertiary} style={styles.empty}>
            No aliases match your search
          </Typography>
        )}
      </SettingsGroup>
    </SheetPage>
  );
}

const styles = StyleSheet.create({ empty: { padding: 24 } });

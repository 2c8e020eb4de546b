import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/ui/controls';
import { SearchInput } from '@/ui/forms';
import { Glyph } from '@/ui/icons';
import { PageSheet, SettingsGroup, SheetPage } from '@/ui/pages';
import type { BottomSheetHandle } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { AliasChoiceRow, ChoiceRow } from '../aliases/AliasChoiceRow';
import { findAliases, toggleId } from '../aliases/findAliases';
import type { AliasRecord } from '../types';

const TITLE = 'Add Signature';

export interface SignatureAliasPickerSheetHandle {
  present: (selectedIds: readonly string[]) => void;
  dismiss: () => void;
}

interface SignatureAliasPickerSheetProps {
  ref: Ref<SignatureAliasPickerSheetHandle>;
  aliases: readonly AliasRecord[];
  /** Other signatures have them. */
  disabledAliasIds: ReadonlySet<string>;
  onApply: (aliasIds: string[]) => void;
}

/** For which addresses a signature is. Nothing changes before it is applied. */
export function SignatureAliasPickerSheet({ ref, ...picker }: SignatureAliasPickerSheetProps) {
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

interface PickerProps extends Omit<SignatureAliasPickerSheetProps, 'ref'> {
  initialIds: readonly string[];
  onBack: () => void;
}

function Picker({ aliases, disabledAliasIds, onApply, initialIds, onBack }: PickerProps) {
  const { colors } = useTheme();
  const [ids, setIds] = useState(initialIds);
  const [typed, setTyped] = useState('');
  const apply = () => {
    onApply([...ids]);
    onBack();
  };
  return (
    <SheetPage
      backLabel="Back to signature"
      footer={<Button fullWidth onPress={apply} title="Apply" />}
      onBack={onBack}
      title={TITLE}
    >
      <SearchInput onChangeText={setTyped} placeholder="Assign to alias" value={typed} />
      <SettingsGroup>
        <ChoiceRow
          isSelected={ids.length === 0}
          leading={
            <View style={[styles.none, { backgroundColor: colors.bgSurfaceHovered }]}>
              <Glyph color={colors.iconSecondary} name="forbidden" size={22} />
            </View>
          }
          onPress={() => setIds([])}
          subtitle="Available only for manual selection"
          title="No alias assigned"
        />
        {findAliases(aliases, typed).map((alias) => (
          <AliasChoiceRow
            key={alias.id}
            alias={alias}
            isSelected={ids.includes(alias.id)}
            obstacle={disabledAliasIds.has(alias.id) ? 'Already assigned' : undefined}
            onPress={() => setIds(toggleId(ids, alias.id))}
          />
        ))}
      </SettingsGroup>
    </SheetPage>
  );
}

const styles = StyleSheet.create({
  none: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
});

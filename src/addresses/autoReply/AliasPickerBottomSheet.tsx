/*
 * Sets up the shared alias picker for the auto-reply and adds a first row that selects everything.
 */
import { ChoiceRow } from '../aliases/AliasChoiceRow';
import { AliasPicker, type AliasPickerProps } from '../aliases/AliasPicker';
import { ReplyAvatar } from './ReplyAvatar';

/** Chooses the addresses that send the auto-reply. */
export function AliasPickerBottomSheet(picker: Pick<AliasPickerProps, 'ref' | 'aliases' | 'onApply'>) {
  const { aliases } = picker;
  // The "All aliases" row needs at least two aliases and no running search. It counts as selected
  // when as many ids are chosen as there are aliases, so the ids must come from this list without
  // duplicates.
  return (
    <AliasPicker
      {...picker}
      backLabel="Back to auto-reply"
      emptyText="No aliases match your search"
      needsOne
      renderFirstRow={({ ids, choose, isSearching }) =>
        aliases.length > 1 &&
        !isSearching && (
          <ChoiceRow
            isSelected={ids.length === aliases.length}
            leading={<ReplyAvatar />}
            onPress={() => choose(aliases.map(({ id }) => id))}
            subtitle={`${aliases.length} addresses included`}
            title="All aliases"
          />
        )
      }
      searchPlaceholder="Search aliases"
      title="Send from"
    />
  );
}

/*
 * Renders options as rows of a titled card, with a checkmark on the chosen one. The parent owns
 * the choice: a press only reports the value through `onChange`, and the mark moves when a new
 * `value` comes in.
 */
import { Fragment } from 'react';
import { View } from 'react-native';
import { Icon } from '@/ui/icons';
import { RowDivider, SettingsCardRow } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { WorkspaceSectionCard } from '../../kit';

interface MemberOptionListProps<Value extends string> {
  title: string;
  caption?: string;
  /**
   * The values must be unique, since they serve as React keys and as endings of the rows' test
   * ids: "role" and "admin" give "role-admin".
   */
  options: readonly { value: Value; label: string }[];
  /**
   * With undefined no row is marked, so a press on any enabled row reports a choice.
   */
  value: Value | undefined;
  disabled?: boolean;
  onChange: (value: Value) => void;
  testID?: string;
}

/** A list from which one option is chosen. */
export function MemberOptionList<Value extends string>({
  title,
  caption,
  options,
  value: chosen,
  disabled = false,
  onChange,
  testID,
}: MemberOptionListProps<Value>) {
  const { colors } = useTheme();
  return (
    <WorkspaceSectionCard caption={caption} testID={testID} title={title}>
      <View accessibilityLabel={title} accessibilityRole="radiogroup">
        {options.map(({ value, label }, place) => {
          // Pressing the chosen row again does nothing, so `onChange` fires only for a different
          // value.
          const isSelected = value === chosen;
          return (
            <Fragment key={value}>
              {place > 0 && <RowDivider />}
              <SettingsCardRow
                disabled={disabled}
                isSelected={isSelected}
                label={label}
                labelColor={disabled && !isSelected ? colors.textTertiary : undefined}
                onPress={() => !isSelected && onChange(value)}
                right={
                  isSelected && (
                    <Icon
                      name="checkmark"
                      color={disabled ? colors.iconSecondary : colors.textLink}
                      size={20}
                    />
                  )
                }
                testID={testID && `${testID}-${value}`}
              />
            </Fragment>
          );
        })}
      </View>
    </WorkspaceSectionCard>
  );
}

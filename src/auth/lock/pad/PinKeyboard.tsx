/*
 * Draws the number pad from `PIN_KEYBOARD_LAYOUT` and reports each press to its owner. It keeps no
 * digits itself: the owner collects them and decides when the keys are disabled. Rows and keys
 * follow the layout's order, and `renderKey` chooses between the delete key, the biometry key and
 * a digit.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Touchable } from '@/ui/controls';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { BiometryType } from '../../types';
import { getBiometryDisplayName } from '../biometry';
import { PIN_KEYBOARD_LAYOUT } from '../pin';
import { ClearIcon, KeyboardFaceIDIcon, KeyboardTouchIDIcon } from './PadIcons';

/**
 * Taken from the layout, so a new entry there reaches `renderKey`, which treats whatever isn't
 * 'delete' or 'biometry' as a digit.
 */
type PadKey = (typeof PIN_KEYBOARD_LAYOUT)[number][number];

interface PinKeyboardProps {
  onChange: (digit: string) => void;
  onDelete: () => void;
  /**
   * The biometry key appears only if this, `biometryType` and `isBiometryAvailable` are all given.
   */
  onBiometryPress?: () => void;
  biometryType?: BiometryType | null;
  isBiometryAvailable?: boolean;
  disabled?: boolean;
}

export function PinKeyboard({
  onChange,
  onDelete,
  onBiometryPress,
  biometryType = null,
  isBiometryAvailable = false,
  disabled = false,
}: PinKeyboardProps) {
  const { colors, isDark } = useTheme();
  const ink = isDark ? '#FFFFFF' : colors.textPrimary;

  const renderKey = (key: PadKey) => {
    if (key === 'delete') {
      return (
        <Key key={key} label="Delete" disabled={disabled} onPress={onDelete}>
          <ClearIcon color={ink} tagColor={colors.bgSearchMobile} />
        </Key>
      );
    }
    if (key === 'biometry') {
      // An empty view of the same size takes the key's place; without it `space-between` would
      // spread the row's other keys differently.
      if (!isBiometryAvailable || !onBiometryPress || !biometryType)
        return <View key={key} style={styles.key} />;
      return (
        <Key
          key={key}
          label={getBiometryDisplayName(biometryType)}
          disabled={disabled}
          onPress={onBiometryPress}
        >
          {biometryType === 'FaceID' ? (
            <KeyboardFaceIDIcon color={ink} />
          ) : (
            <KeyboardTouchIDIcon color={ink} />
          )}
        </Key>
      );
    }
    // The key's own text is its label, its face and the value handed to `onChange`.
    return (
      <Key key={key} label={key} disabled={disabled} onPress={() => onChange(key)}>
        <Typography weight="500" color={ink} style={styles.digit}>
          {key}
        </Typography>
      </Key>
    );
  };

  // A row is identified by its first key, so no two rows may start with the same one.
  return (
    <View style={styles.pad}>
      {PIN_KEYBOARD_LAYOUT.map((row) => (
        <View key={row[0]} style={styles.row}>
          {row.map(renderKey)}
        </View>
      ))}
    </View>
  );
}

interface KeyProps {
  label: string;
  disabled: boolean;
  onPress: () => void;
  children: ReactNode;
}

/**
 * Gives digits and icons the same round area. `disabled` both blocks the press and fades the key
 * to half opacity.
 */
function Key({ label, disabled, onPress, children }: KeyProps) {
  return (
    <Touchable
      accessibilityLabel={label}
      disabled={disabled}
      onPress={onPress}
      style={[styles.key, disabled && styles.disabled]}
    >
      {children}
    </Touchable>
  );
}

/**
 * The pad is at most 4 × 80 + 3 × 20 = 380 high. The factors stand for four rows and three gaps,
 * so a layout with another number of rows needs them changed.
 */
const KEY_SIZE = 80;
const ROW_GAP = 20;

const styles = StyleSheet.create({
  // In a small window the rows move closer and the keys shrink, so that all keys stay on screen.
  pad: {
    width: '100%',
    maxWidth: 360,
    maxHeight: 4 * KEY_SIZE + 3 * ROW_GAP,
    flexBasis: 4 * KEY_SIZE + 3 * ROW_GAP,
    flexShrink: 1,
    justifyContent: 'space-between',
  },
  row: {
    flexBasis: KEY_SIZE,
    flexShrink: 1,
    minHeight: 0,
    flexDirection: 'row',
    justifyContent: 'space-between',
  },
  key: {
    flexShrink: 1,
    width: KEY_SIZE,
    borderRadius: KEY_SIZE / 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disabled: { opacity: 0.5 },
  digit: { fontSize: 32, lineHeight: 40 },
});

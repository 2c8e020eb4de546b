/*
 * Renders a settings field for a username, with the domain as fixed text at its right edge.
 */
import type { ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { SettingsField } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';

/**
 * Accepts the props of `SettingsField`, but those set after the spread win: a caller can't change
 * `keyboardType` or `autoCapitalize`, for instance.
 */
interface MemberUsernameInputProps extends ComponentProps<typeof SettingsField> {
  /** Begins with the at sign. */
  domainSuffix?: string;
}

/** A field for the part before the at sign, followed by the fixed domain. */
export function MemberUsernameInput({
  domainSuffix,
  error,
  editable = true,
  ...field
}: MemberUsernameInputProps) {
  const { colors } = useTheme();
  // An error takes the place of the domain in the accessibility hint.
  return (
    <SettingsField
      {...field}
      accessibilityHint={error ?? (domainSuffix && `Address on ${domainSuffix}`)}
      autoCapitalize="none"
      autoComplete="off"
      autoCorrect={false}
      editable={editable}
      error={error}
      keyboardType="email-address"
      rightElement={
        domainSuffix && (
          <Typography
            color={editable ? colors.textPrimary : colors.textTertiary}
            ellipsizeMode="middle"
            numberOfLines={1}
            style={styles.suffix}
          >
            {domainSuffix}
          </Typography>
        )
      }
      textContentType="none"
    />
  );
}

/**
 * The width limit leaves room for typing beside a long domain, which is then shortened in the
 * middle so that both its ends stay readable.
 */
const styles = StyleSheet.create({ suffix: { maxWidth: '60%', paddingRight: 16 } });

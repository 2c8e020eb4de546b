/*
 * Shows one mail domain of an organisation as a card: a header with title, subtitle and status
 * badge, an optional expiration line, rows leading to its users, and below them a renewal notice.
 * `getOrganizationDomainPresentation` turns the domain record and the current day into labels,
 * tones and flags, and the component only maps these to colours and layout. What the reader may do
 * comes in as two booleans, so the card knows nothing of roles. Taps go back to the parent with
 * the domain's id, which leaves navigation to the screen.
 */
import { useMemo } from 'react';
import { StyleSheet, View } from 'react-native';
import { Glyph } from '@/ui/icons';
import { IconTile, RowDivider, SettingsCardRow, SettingsGroup, SettingsItemIcon } from '@/ui/pages';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { ICON_TILE_BLUE, ICON_TILE_SKY, NeutralNotice, StatusBadge } from '../kit';
import { getOrganizationDomainPresentation } from '../organization/domainStatus';
import { WORKSPACE_NEUTRAL_COPY } from '../organization/neutralTexts';
import { useToday } from '../organization/useToday';
import type { WorkspaceDomainRecord } from '../types';
import { DOMAIN_SCREEN_COPY } from './domainTexts';

interface OrganizationDomainCardProps {
  domain: WorkspaceDomainRecord;
  canAddUser: boolean;
  /**
   * Only half of the condition: the notice also needs `needsRenewal` from the presentation, so
   * true shows nothing on a domain that needs no renewal.
   */
  showRenewalNotice: boolean;
  onManageUsers: (domainId: string) => void;
  onAddUser: (domainId: string) => void;
}

export function OrganizationDomainCard(props: OrganizationDomainCardProps) {
  const { domain, canAddUser, showRenewalNotice, onManageUsers, onAddUser } = props;
  const { colors } = useTheme();
  const today = useToday();
  // `today` is a dependency because the presentation is worked out from the record and the day
  // together. Without it, a card left open into the next day would keep the labels of the day
  // before.
  const shown = useMemo(() => getOrganizationDomainPresentation(domain, today), [domain, today]);
  const { badge, subtitle, subtitleTone, isMuted, expirationLabel, expirationTone } = shown;
  // The keys are the tone names that the presentation returns for the subtitle and the expiration
  // line. A new tone there needs a colour here, or the lookup gives undefined.
  const tones = {
    danger: colors.statusErrorMessage,
    default: colors.textPrimary,
    muted: colors.textTertiary,
  };
  // Also colours the tile's glyph unless the status is active, so a muted domain fades in both
  // places.
  const titleColor = isMuted ? colors.textTertiary : colors.textPrimary;
  return (
    <View style={styles.card} testID="domain-card">
      <SettingsGroup>
        <View
          accessible
          accessibilityLabel={[domain.title, badge.label, subtitle].filter(Boolean).join(', ')}
          style={styles.header}
        >
          <View style={[styles.tile, { backgroundColor: colors.bgSurfaceHovered }]}>
            <Glyph name="at" size={20} color={shown.status === 'active' ? ICON_TILE_BLUE : titleColor} />
          </View>
          <View style={styles.texts}>
            <Typography color={titleColor} numberOfLines={1} testID="domain-card-title" weight="500">
              {domain.title}
            </Typography>
            {subtitle !== '' && (
              <Typography color={tones[subtitleTone]} testID="domain-card-subtitle" variant="body2">
                {subtitle}
              </Typography>
            )}
          </View>
          <StatusBadge {...badge} testID="domain-card-status" />
        </View>
        {expirationLabel && (
          <>
            <RowDivider color={colors.borderDividerStroke} />
            <View style={styles.expiration} testID="domain-card-expiration">
              <Glyph name="clock" size={16} color={tones[expirationTone]} />
              <Typography color={tones[expirationTone]} variant="body2">
                {expirationLabel}
              </Typography>
            </View>
          </>
        )}
        <RowDivider color={colors.borderDividerStroke} />
        <SettingsCardRow
          label={DOMAIN_SCREEN_COPY.manageUsers}
          leading={
            <SettingsItemIcon
              color={ICON_TILE_BLUE}
              symbol="person.2.fill"
              fallback={<IconTile color={ICON_TILE_BLUE} glyph="person" glyphSize={16} />}
            />
          }
          onPress={() => onManageUsers(domain.id)}
          showChevron
        />
        {canAddUser && (
          <>
            <RowDivider color={colors.borderDividerStroke} start={LABEL_START} />
            <SettingsCardRow
              label={DOMAIN_SCREEN_COPY.addUser}
              leading={
                <SettingsItemIcon
                  color={ICON_TILE_SKY}
                  symbol="person.badge.plus"
                  fallback={<IconTile color={ICON_TILE_SKY} glyph="person-plus" glyphSize={12} />}
                />
              }
              onPress={() => onAddUser(domain.id)}
              showChevron
            />
          </>
        )}
      </SettingsGroup>
      {showRenewalNotice && shown.needsRenewal && (
        <NeutralNotice
          message={WORKSPACE_NEUTRAL_COPY.domainRenewalUnavailable}
          testID="domain-card-renewal-notice"
          tone={expirationTone === 'danger' ? 'danger' : 'warning'}
          withBillingHandoff
        />
      )}
    </View>
  );
}

/** Margin + icon + gap. */
const LABEL_START = 16 + 26 + 12;

/**
 * The header may wrap. The text column counts as 140 wide when lines are broken, so tile, texts
 * and the two gaps take 40 + 12 + 140 + 12 = 204 before the badge. If the badge doesn't fit in
 * what is left inside the padding of 16 on each side, it moves to a second line instead of
 * squeezing the title.
 */
const styles = StyleSheet.create({
  card: { gap: 12 },
  header: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, padding: 16 },
  tile: { width: 40, height: 40, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  texts: { flexGrow: 1, flexShrink: 1, flexBasis: 140, minWidth: 0 },
  expiration: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 16,
    paddingVertical: 12,
  },
});

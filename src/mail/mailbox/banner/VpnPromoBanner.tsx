/*
 * Shows a pressable advertisement while the phone is upright and the counted taps allow it, and
 * reports showings and taps to analytics. The outer component decides whether the card exists, so
 * the card's effect can report a showing only when there is a card. A tap is logged and counted
 * before the store page opens, and the new count goes into state, which decides the next render.
 */
import { createContext, memo, useContext, useEffect, useState } from 'react';
import { Pressable, StyleSheet, View } from 'react-native';
import { analytics } from '@/analytics';
import { useIsSideways } from '@/ui/hooks';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { VpnLogo } from './VpnLogo';
import { countTap, openVpnStorePage, readTaps, shouldShowVpnBanner, VPN_CAMPAIGN } from './vpnCampaign';

/** False while the search covers the lists. */
export const BannerInSight = createContext(true);

/** Advertises the maker's VPN application above the inbox. A phone held sideways has no room for it. */
export const VpnPromoBanner = memo(function VpnPromoBanner() {
  // Passed as an initializer, so storage is read at mounting and not at each render.
  const [{ tapCount, lastTappedAt }, setTaps] = useState(readTaps);
  const isSideways = useIsSideways();
  // The clock is read during a render and no timer is set, so a hidden banner returns with the
  // first render after the pause.
  if (isSideways || !shouldShowVpnBanner(tapCount, lastTappedAt, Date.now())) return null;
  return (
    <Card
      onPress={() => {
        analytics.logPromoBanner('clicked', VPN_CAMPAIGN);
        // The returned totals hide the banner at once, even if storing them failed: after a first
        // tap the count is 1 and the elapsed time is near 0, far below three days.
        setTaps(countTap(Date.now()));
        void openVpnStorePage();
      }}
    />
  );
});

function Card({ onPress }: { onPress: () => void }) {
  const { colors, isDark } = useTheme();
  const isInSight = useContext(BannerInSight);
  // Coming back into sight logs another showing. So does turning the phone upright again, because
  // the card was unmounted meanwhile.
  useEffect(() => {
    if (isInSight) analytics.logPromoBanner('shown', VPN_CAMPAIGN);
  }, [isInSight]);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel="Vorlix VPN. Secure VPN for $2/month. Get now"
      onPress={onPress}
      style={({ pressed }) => [styles.card, { backgroundColor: colors.bgSurface }, pressed && styles.pressed]}
    >
      <VpnLogo />
      <View style={styles.texts}>
        <Typography weight="600" numberOfLines={1}>
          Vorlix VPN
        </Typography>
        <Typography color={colors.textTertiary} numberOfLines={1} style={styles.offer}>
          Secure VPN for $2/month
        </Typography>
      </View>
      <View style={[styles.button, isDark ? styles.onDark : { backgroundColor: colors.buttonSecondary }]}>
        <Typography weight="500" font="secondary" color={colors.buttonSecondaryText} style={styles.label}>
          Get now
        </Typography>
      </View>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {
    height: 72,
    marginTop: 4,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 16,
    borderRadius: 24,
  },
  pressed: { opacity: 0.85 },
  texts: { flex: 1, minWidth: 0 },
  offer: { fontSize: 15, lineHeight: 20 },
  button: {
    width: 82,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    boxShadow: '0 1px 3px rgba(0, 0, 0, 0.16)',
  },
  onDark: { backgroundColor: 'rgba(255, 255, 255, 0.10)', boxShadow: 'none' },
  label: { fontSize: 14, lineHeight: 18 },
});

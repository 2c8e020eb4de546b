/*
 * Frames a piece of dashboard content with a header, a body and, if given, a footer. The parent
 * supplies the content of each part, and the card adds the spacing, the theme's background and the
 * icon tile.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { DashboardIconTile } from './DashboardIconTile';
import type { DashboardGlyph } from './dashboardStyles';

interface DashboardCardProps {
  title: string;
  icon: DashboardGlyph;
  iconColor: string;
  /**
   * Stands after the title, at the end of the header row.
   */
  headerRight?: ReactNode;
  footer?: ReactNode;
  testID?: string;
  children: ReactNode;
}

export function DashboardCard(props: DashboardCardProps) {
  const { title, icon, iconColor, headerRight, footer, testID, children } = props;
  const { colors } = useTheme();
  // The footer's wrapper is left out when there is no footer, because even an empty one would add
  // the card's gap of 18 below the body.
  return (
    <View style={[styles.card, { backgroundColor: colors.bgSurface }]} testID={testID}>
      <View style={styles.header}>
        <DashboardIconTile name={icon} color={iconColor} />
        <Typography accessibilityRole="header" numberOfLines={1} style={styles.title} weight="600">
          {title}
        </Typography>
        {headerRight}
      </View>
      <View style={styles.body}>{children}</View>
      {footer && <View style={styles.footer}>{footer}</View>}
    </View>
  );
}

/**
 * The title takes the width that is left and is cut after one line, so a long one doesn't push
 * headerRight out of the row.
 */
const styles = StyleSheet.create({
  card: { gap: 18, padding: 16, borderRadius: 20 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1, fontSize: 18 },
  body: { gap: 2 },
  footer: { flexDirection: 'row', justifyContent: 'flex-end', gap: 8 },
});

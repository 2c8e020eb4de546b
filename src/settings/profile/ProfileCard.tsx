/*
 * Wraps its children in a rounded surface and clips them, so that square rows don't stick out at
 * the corners.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTheme } from '@/ui/theme';

export function ProfileCard({ children }: { children: ReactNode }) {
  const { colors } = useTheme();
  return <View style={[styles.card, { backgroundColor: colors.bgSurface }]}>{children}</View>;
}

const styles = StyleSheet.create({ card: { borderRadius: 20, overflow: 'hidden' } });

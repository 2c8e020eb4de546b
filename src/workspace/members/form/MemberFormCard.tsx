/*
 * Wraps form content in a settings group with an optional caption, with the test id on an inner
 * view.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { SettingsGroup } from '@/ui/pages';

interface MemberFormCardProps {
  caption?: string;
  testID?: string;
  children: ReactNode;
}

export const MemberFormCard = ({ caption, testID, children }: MemberFormCardProps) => (
  <SettingsGroup caption={caption}>
    <View testID={testID}>{children}</View>
  </SettingsGroup>
);

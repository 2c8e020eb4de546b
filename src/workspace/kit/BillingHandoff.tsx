import type { ReactNode } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { getWorkspaceBillingHandoff } from '../organization/neutralTexts';

interface BillingHandoffProps {
  style?: StyleProp<TextStyle>;
  testID?: string;
}

/**
 * Cards and notices render this where a link to payments outside of the application would be. There is no such link.
 */
export function BillingHandoff(_props: BillingHandoffProps): ReactNode {
  switch (getWorkspaceBillingHandoff().kind) {
    case 'none':
      return null;
  }
}

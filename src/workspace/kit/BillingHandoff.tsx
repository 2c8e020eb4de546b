import type { ReactNode } from 'react';
import type { StyleProp, TextStyle } from 'react-native';
import { getWorkspaceBillingHandoff } from '../organization/failures';

interface BillingHandoffProps {
  style?: StyleProp<TextStyle>;
  testID?: string;
}

/** The one place where cards and notices would lead to payments outside the application. There is nowhere to lead to. */
export function BillingHandoff(_props: BillingHandoffProps): ReactNode {
  switch (getWorkspaceBillingHandoff().kind) {
    case 'none':
      return null;
  }
}

import type { ComponentProps, ReactNode } from 'react';
import { KeyboardAvoidingView } from 'react-native-keyboard-controller';
import type { KeyboardRoom as PageRoom } from './keyboardRoom';

export const KeyboardRoom = (room: ComponentProps<typeof PageRoom>): ReactNode => (
  <KeyboardAvoidingView behavior="padding" {...room} />
);

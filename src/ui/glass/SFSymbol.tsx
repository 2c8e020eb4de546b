import { type ColorValue, type StyleProp, View, type ViewStyle } from 'react-native';

interface SFSymbolProps {
  name: string;
  pointSize?: number;
  weight?: string;
  color?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** Keeps the place of a system symbol; this platform has none, so nothing may rely on it to be seen. */
export function SFSymbol({ style }: SFSymbolProps) {
  return <View style={style} />;
}

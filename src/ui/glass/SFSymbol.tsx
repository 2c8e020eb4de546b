import { type ColorValue, type StyleProp, View, type ViewStyle } from 'react-native';

interface SFSymbolProps {
  name: string;
  pointSize?: number;
  weight?: string;
  color?: ColorValue;
  style?: StyleProp<ViewStyle>;
}

/** An empty space of a system symbol's size. This platform has no such symbols, so no content may depend on them. */
export function SFSymbol({ style }: SFSymbolProps) {
  return <View style={style} />;
}

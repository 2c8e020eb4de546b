import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { splitAtMatches } from './highlight';

/** What stands in a text, with everything that was searched for on a ground of its own. */
export function markMatches(text: string, searched: string | undefined, ground: string): ReactNode {
  if (!searched) return text;
  return splitAtMatches(text, searched).map((piece, index) =>
    piece.isMatch ? (
      // biome-ignore lint/suspicious/noArrayIndexKey: pieces have no other identity
      <Text key={index} allowFontScaling={false} style={{ backgroundColor: ground }}>
        {piece.text}
      </Text>
    ) : (
      piece.text
    ),
  );
}

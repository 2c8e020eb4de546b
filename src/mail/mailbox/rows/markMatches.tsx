import type { ReactNode } from 'react';
import { Text } from 'react-native';
import { splitAtMatches } from './highlight';

/** The text with each occurrence of the searched text on a coloured background. */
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

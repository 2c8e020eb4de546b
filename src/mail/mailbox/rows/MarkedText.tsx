/*
 * Draws one line of text with each match of the search text on a coloured ground. Matches become
 * nested texts, while the pieces between them stay plain strings and keep the style of the line.
 * Without a search text the string is drawn whole.
 */
import { Text } from 'react-native';
import { useTheme } from '@/ui/theme';
import { Typography, type TypographyProps } from '@/ui/typography';
import { splitAtMatches } from './highlight';

/**
 * `children` is narrowed to a string because it has to be cut into pieces.
 */
interface MarkedTextProps extends Omit<TypographyProps, 'children'> {
  children: string;
  /** Marked wherever it occurs. */
  searched: string | undefined;
}

/** One line of a row. */
export function MarkedText({ children, searched, ...text }: MarkedTextProps) {
  const { colors } = useTheme();
  return (
    <Typography numberOfLines={1} {...text}>
      {searched
        ? splitAtMatches(children, searched).map((piece, index) =>
            piece.isMatch ? (
              // biome-ignore lint/suspicious/noArrayIndexKey: pieces have no other identity
              <Text key={index} allowFontScaling={false} style={{ backgroundColor: colors.selectionBg }}>
                {piece.text}
              </Text>
            ) : (
              piece.text
            ),
          )
        : children}
    </Typography>
  );
}

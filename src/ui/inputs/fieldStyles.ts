/*
 * Holds the measures that the form fields share. row fixes the height for a single line, while
 * frame sets only the border, so a framed text can grow beyond FIELD_HEIGHT.
 */
import { StyleSheet } from 'react-native';
import { getInterFontName } from '../typography/fontFaces';

export const FIELD_HEIGHT = 54;

/** The styles that all form fields share. */
export const fieldStyles = StyleSheet.create({
  control: { marginBottom: 3 },
  frame: { borderWidth: 1.5, borderRadius: 12 },
  row: { flexDirection: 'row', alignItems: 'center', height: FIELD_HEIGHT, overflow: 'hidden' },
  text: { fontFamily: getInterFontName('400'), fontSize: 17, letterSpacing: -0.5, padding: 12 },
  textInRow: { flex: 1, minWidth: 0, height: '100%', textAlignVertical: 'center' },
});

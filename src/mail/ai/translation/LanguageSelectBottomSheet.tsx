/*
 * Lets the user pick one language for either side of a translation. The outer component provides
 * the sheet and passes the rest of its props to `Languages`, which lists the choices as radio
 * buttons. A tap reports the choice to the parent and then asks it to close the sheet; the
 * selection itself lives in the parent and comes back through `selectedLanguage`.
 */
import type { Ref } from 'react';
import { StyleSheet } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { Touchable } from '@/ui/controls';
import { GlassIconButton } from '@/ui/glass';
import { Icon } from '@/ui/icons';
import {
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  BottomSheetComponent,
  type BottomSheetHandle,
  BottomSheetHeader,
  SheetFlatList,
} from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import type { TranslateLanguage } from '../aiApi';
import { AI_SHEET_TITLE } from '../sheetStyles';
import type { LanguageSide } from './TranslateBottomSheet';

interface LanguagesProps {
  /**
   * Decides the title and whether the list offers detection, which makes sense for the source
   * alone.
   */
  type: LanguageSide;
  languages: readonly TranslateLanguage[];
  /** Null: the service detects the language. */
  selectedLanguage: TranslateLanguage | null;
  /**
   * Gets null when the user chooses "Detect language", which can happen on the "from" side only.
   */
  onSelect: (language: TranslateLanguage | null) => void;
  onClose: () => void;
}

interface LanguageSelectBottomSheetProps extends LanguagesProps {
  ref?: Ref<BottomSheetHandle>;
}

/**
 * Stands outside the component so that each render passes the same array.
 */
const DETENTS = [0.7];

export function LanguageSelectBottomSheet({ ref, ...languages }: LanguageSelectBottomSheetProps) {
  return (
    <BottomSheetComponent
      ref={ref}
      detents={DETENTS}
      contentStyle={styles.sheet}
      accessibilityLabel={getTitle(languages.type)}
    >
      <Languages {...languages} />
    </BottomSheetComponent>
  );
}

const getTitle = (type: LanguageSide) => (type === 'from' ? 'Translate from' : 'Translate to');

function Languages({ type, languages, selectedLanguage, onSelect, onClose }: LanguagesProps) {
  const { colors } = useTheme();
  const { bottom } = useSafeAreaInsets();
  // Shared by the list and the header that lies over it, so the header can follow the scrolling.
  const scrollY = useSharedValue(0);
  // The null row stands for detection and comes first. Its key is the empty string, as it has no
  // `lang`.
  const rows = type === 'from' ? [null, ...languages] : languages;
  return (
    <>
      <BottomSheetHeader
        placement="overlay"
        title={getTitle(type)}
        titleStyle={AI_SHEET_TITLE}
        topInset={4}
        scrollY={scrollY}
        right={<GlassIconButton icon="close" iconSize={17} accessibilityLabel="Close" onPress={onClose} />}
      />
      <SheetFlatList<TranslateLanguage | null>
        role="radiogroup"
        data={rows}
        keyExtractor={(language) => language?.lang ?? ''}
        scrollY={scrollY}
        showsVerticalScrollIndicator={false}
        contentContainerStyle={[styles.rows, { paddingBottom: 32 + bottom }]}
        renderItem={({ item }) => {
          // For the null row and a null selection both sides are undefined and therefore equal, so
          // "Detect language" is checked. In the "to" list a null selection checks no row, because
          // each row there has a `lang`.
          const isSelected = item?.lang === selectedLanguage?.lang && (item !== null || type === 'from');
          return (
            <Touchable
              role="radio"
              aria-checked={isSelected}
              onPress={() => {
                onSelect(item);
                onClose();
              }}
              style={styles.row}
            >
              <Typography>{item?.name ?? 'Detect language'}</Typography>
              {isSelected && <Icon name="checkmark" size={20} color={colors.textPrimary} />}
            </Touchable>
          );
        }}
      />
    </>
  );
}

const styles = StyleSheet.create({
  sheet: { paddingTop: 0 },
  rows: { paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP },
  row: {
    height: 48,
    paddingHorizontal: 16,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
});

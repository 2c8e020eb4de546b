import { BottomSheetComponent, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { FilterChoices } from './FilterChoices';

const DETENTS = [0.94];
const CONTENT_STYLE = { paddingTop: 0 };

/** Narrows the folders' lists. Its choices begin with those in force whenever it opens. */
export function FilterBottomSheet() {
  const { colors, isDark } = useTheme();
  return (
    <BottomSheetComponent
      name={SheetName.Filter}
      detents={DETENTS}
      grabber={false}
      backgroundColor={isDark ? colors.bgApp : '#F4F5FA'}
      contentStyle={CONTENT_STYLE}
      accessibilityLabel="Filter"
    >
      <FilterChoices />
    </BottomSheetComponent>
  );
}

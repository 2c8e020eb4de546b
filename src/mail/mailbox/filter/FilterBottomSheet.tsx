import { BottomSheetComponent, SheetName } from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { FilterChoices } from './FilterChoices';

const DETENTS = [0.94];
const CONTENT_STYLE = { paddingTop: 0 };

/** The sheet with the message filters. Each time it opens, it shows the filters in force. */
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

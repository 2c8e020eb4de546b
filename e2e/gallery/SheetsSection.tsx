/*
 * Shows bottom sheets in several setups, each with a button that opens it. Most go through a small
 * wrapper that holds the ref, presents the sheet on a press and logs when it stands and when it
 * has gone. The filter sheet takes the other way and is presented by its registered name. One
 * sheet contains buttons for a menu and a further sheet, so that overlays can open on top of each
 * other.
 */
import { useRef, useState } from 'react';
import { TextInput, View } from 'react-native';
import { useSharedValue } from 'react-native-reanimated';
import { Icon } from '@/ui/icons';
import { useContextMenu } from '@/ui/menu';
import {
  BOTTOM_SHEET_HEADER_CONTENT_TOP,
  BottomSheetComponent,
  type BottomSheetComponentProps,
  type BottomSheetHandle,
  BottomSheetHeader,
  presentSheet,
  SheetName,
  SheetScrollView,
} from '@/ui/sheets';
import { useTheme } from '@/ui/theme';
import { Typography } from '@/ui/typography';
import { GalleryButton } from './GalleryButton';

/**
 * Gives back a handler, so the text is fixed during rendering and logged only when the event
 * comes.
 */
const note = (what: string) => () => console.info(what);

/**
 * Takes the name out of the sheet props: here it labels the button and the log lines, while on
 * BottomSheetComponent itself the name is a SheetName. The ref and both callbacks come after the
 * spread, so a caller cannot replace them and the log stays complete.
 */
function OpenedBy({ name, ...sheet }: BottomSheetComponentProps & { name: string }) {
  const handle = useRef<BottomSheetHandle>(null);
  return (
    <>
      <GalleryButton name={name} onPress={() => handle.current?.present()} />
      <BottomSheetComponent
        {...sheet}
        ref={handle}
        onDidPresent={note(`${name} stands`)}
        onDismiss={note(`${name} has gone`)}
      />
    </>
  );
}

/**
 * Builds the texts 'Row 1' to 'Row 40' for a count of 40. They are unique within one call, so they
 * can serve as keys too. A count of 0 gives an empty array, which renders nothing.
 */
function Rows({ count }: { count: number }) {
  return Array.from({ length: count }, (_, index) => `Row ${index + 1}`).map((row) => (
    <Typography key={row} style={{ paddingVertical: 13 }}>
      {row}
    </Typography>
  ));
}

/** The content of a sheet from which a menu and another sheet open. */
function Openers() {
  // The hook is called within the content of the sheet, so the menu is requested from there and
  // not from the page beneath.
  const { show } = useContextMenu();
  const items = [{ id: 'rename', title: 'Rename' }];
  return (
    <>
      <GalleryButton name="Menu" onPress={(anchor) => show({ anchor, items, onSelect: console.info })} />
      <OpenedBy name="Next sheet" detents={['auto']}>
        <Rows count={2} />
      </OpenedBy>
    </>
  );
}

export function SheetsSection() {
  const { colors } = useTheme();
  // The scroll view and the overlay header of the filter sheet share this one value: the first
  // gets it to report its offset, the second to follow it. A shared value changes without
  // rendering the section, so scrolling does not rebuild the rows. Separate values would cut the
  // header off from the scrolling.
  const scrollY = useSharedValue(0);
  // Held by the section and not by the content of the sheet, so a typed name is still there when
  // the sheet is closed and opened again.
  const [folder, setFolder] = useState('');
  // The filter sheet has to be mounted here before its button can present it by name, as no ref
  // connects the two. Its content starts at BOTTOM_SHEET_HEADER_CONTENT_TOP because the overlay
  // header lies over the scroll view and would cover the first rows.
  return (
    <>
      <OpenedBy name="As high as its content" detents={['auto']} accessibilityLabel="New folder">
        <View style={{ paddingHorizontal: 20, paddingBottom: 24, gap: 12 }}>
          <Typography variant="h3">New folder</Typography>
          <TextInput
            accessibilityLabel="Name"
            value={folder}
            onChangeText={setFolder}
            style={{
              borderWidth: 1,
              borderRadius: 12,
              height: 54,
              paddingHorizontal: 16,
              color: colors.textPrimary,
            }}
          />
          <Typography>{`${folder.length} letters`}</Typography>
          <Openers />
        </View>
      </OpenedBy>
      <OpenedBy name="Half or whole" accessibilityLabel="Rows">
        <SheetScrollView contentContainerStyle={{ paddingHorizontal: 20 }}>
          <Rows count={40} />
        </SheetScrollView>
      </OpenedBy>
      <GalleryButton name="Under a header" onPress={() => presentSheet(SheetName.Filter)} />
      <BottomSheetComponent
        name={SheetName.Filter}
        detents={[0.94]}
        grabber={false}
        contentStyle={{ paddingTop: 0 }}
        accessibilityLabel="Filter"
        overlayHeader={
          <BottomSheetHeader
            placement="overlay"
            title="Filter"
            scrollY={scrollY}
            right={<Icon name="close" />}
          />
        }
      >
        <SheetScrollView
          scrollY={scrollY}
          contentContainerStyle={{ paddingTop: BOTTOM_SHEET_HEADER_CONTENT_TOP, paddingHorizontal: 20 }}
        >
          <Rows count={40} />
        </SheetScrollView>
      </BottomSheetComponent>
      <OpenedBy name="With a footer" detents={[0.6]} footer={<Typography align="center">Footer</Typography>}>
        <Rows count={3} />
      </OpenedBy>
      <OpenedBy name="Stays" detents={['auto']} dismissible={false} draggable={false}>
        <GalleryButton name="Answer" onPress={note('answered')} />
      </OpenedBy>
    </>
  );
}

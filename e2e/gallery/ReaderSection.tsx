/*
 * Lays out the header, message header, quote button and tab bar of the mail reader in many states
 * below each other. The variants share three sets of props and override single ones. Their
 * handlers write a short text into one piece of state, which the first line shows, so the last
 * press is visible whichever control it came from. Only the quote button keeps a state of its own.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { BlockquoteButton, Header, MessageHeader, ReaderTabBar } from '@/mail/reader';
import { Typography } from '@/ui/typography';

const LONG_SUBJECT =
  'Minutes of the meeting on Tuesday, with the decisions about the new office, the moving dates and the list of who takes which desk, and a question about the plants';
const person = (name: string, address = `${name.toLowerCase().replace(' ', '.')}@example.test`) => ({
  name,
  address,
});

export function ReaderSection() {
  const [said, setSaid] = useState('');
  const [isQuoteOpen, setQuoteOpen] = useState(false);
  // Returns a handler and sets nothing itself, so it can be called while rendering.
  const say = (text: string) => () => setSaid(text);
  // Spread first in each tab bar, so props written after it win: the last bar turns isLoading to
  // true this way.
  const bar = {
    onReplyPress: say('reply'),
    onReplyAllPress: say('reply all'),
    onForwardPress: say('forward'),
    onStarPress: say('star'),
    onTrashPress: say('trash'),
    onJunkPress: say('junk'),
    onSelectionUnreadPress: say('selection unread'),
    onSelectionStarPress: say('selection star'),
    onSelectionJunkPress: say('selection junk'),
    onSelectionTrashPress: say('selection trash'),
    isLoading: false,
  };
  const mail = {
    from: person('Dana Reyes'),
    to: [person('Alice Moreau', 'alice@vorlix.example'), person('', 'bob@vorlix.example')],
    cc: [person('Konstantin van der Heuvel'), person('Ann')],
    date: '2026-11-03T09:30:00Z',
    onReply: say('reply to message'),
    onStarPress: say('star message'),
    onAvatarPress: say('select message'),
    // The text tells whether the control passed an anchor along with the press: 'message menu at
    // its button' with one, and only 'message menu ' without.
    onMessageMenuPress: (anchor?: object) => setSaid(`message menu ${anchor ? 'at its button' : ''}`),
  };
  const header = {
    paddingTop: 8,
    onBackPress: say('back'),
    onMenuPress: (anchor?: object) => setSaid(`menu ${anchor ? 'at its button' : ''}`),
  };

  return (
    <View style={styles.column}>
      <Typography>{`Pressed: ${said}`}</Typography>
      <Header {...header} mailboxCount={150} subject={LONG_SUBJECT} />
      <Header {...header} subject=" Key handover " encryptionType="v2v" />
      <Header {...header} subject="" isLoading />
      <MessageHeader {...mail} answered forwarded isStarred />
      <MessageHeader {...mail} hideActions selectionState="selected" />
      <MessageHeader {...mail} isLoading />
      <BlockquoteButton isActive={isQuoteOpen} onClick={() => setQuoteOpen(!isQuoteOpen)} />
      <Bar>
        <ReaderTabBar {...bar} />
      </Bar>
      <Bar>
        <ReaderTabBar {...bar} showReplyAll isStarred isInTrash encryptionType="v2v" />
      </Bar>
      <Bar>
        <ReaderTabBar {...bar} hasThreadSelection restrictToJunk />
      </Bar>
      <Bar>
        <ReaderTabBar {...bar} restrictToJunk />
      </Bar>
      <Bar>
        <ReaderTabBar {...bar} isLoading />
      </Bar>
    </View>
  );
}

/**
 * Bar and styles are constants below their first use. That works because the section reads them
 * when it renders, after the whole module has run.
 */
const Bar = ({ children }: { children: React.ReactNode }) => <View style={styles.bar}>{children}</View>;

/**
 * The negative margin widens the column by 16 on both sides of its parent, and each tab bar gets a
 * box of fixed height.
 */
const styles = StyleSheet.create({
  column: { gap: 16, marginHorizontal: -16 },
  bar: { height: 110 },
});

import { FlashList } from '@shopify/flash-list';
import { Pressable, Text, View } from 'react-native';
import { runApplication } from '../application';

/** As many rows as the inbox, with as many texts and controls. */
const ROWS = Array.from({ length: 30 }, (_, row) => `Letter ${row + 1}`);

const Row = ({ title }: { title: string }) => (
  <View style={{ height: 86 }}>
    <Pressable role="button">
      <Text numberOfLines={1}>{title}</Text>
      <Text numberOfLines={1}>Dinner on Friday</Text>
      <Text numberOfLines={1}>Eight it is. I have booked the table by the window.</Text>
    </Pressable>
    <Pressable role="checkbox" aria-label="Select" />
    <Pressable role="button" aria-label="Star" />
  </View>
);

/** The plainest list of messages: the least that one can cost. */
runApplication(() => (
  <View style={{ flex: 1 }}>
    <FlashList data={ROWS} renderItem={({ item }) => <Row title={item} />} />
  </View>
));

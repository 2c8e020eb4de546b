import { AppRegistry, ScrollView } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { ThemeProvider, useTheme } from '@/ui/theme';
import { sections } from './sections';

/** `?section=inputs&theme=dark` chooses what the page shows. */
const asked = new URLSearchParams(location.search);
const Section = sections.get(asked.get('section') ?? '') ?? [...sections.values()][0]!;
const variant = asked.get('theme') === 'dark' ? 'dark' : 'default';
const noStorage = { getString: () => undefined, set: () => {} };

function Page() {
  const { colors } = useTheme();
  return (
    <ScrollView style={{ backgroundColor: colors.bgApp }} contentContainerStyle={{ padding: 16, gap: 16 }}>
      <Section />
    </ScrollView>
  );
}

function Gallery() {
  return (
    <GestureHandlerRootView style={{ flex: 1 }}>
      <SafeAreaProvider initialMetrics={initialWindowMetrics}>
        <ThemeProvider storage={noStorage} variant={variant}>
          <Page />
        </ThemeProvider>
      </SafeAreaProvider>
    </GestureHandlerRootView>
  );
}

AppRegistry.registerComponent('gallery', () => Gallery);
AppRegistry.runApplication('gallery', { rootTag: document.getElementById('root') });

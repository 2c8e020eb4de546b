// The application imports this first too. It also allows a page to load parts of the code later.
import '../../src/app/prepareRuntime';
import { AppRegistry, ScrollView } from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context';
import { Provider } from 'react-redux';
import { IdentityCaptchaHost } from '@/api/captcha';
import { createStore } from '@/app/store';
import { VorlixAlertHost } from '@/ui/alerts';
import { SEES_TOUCHES, TapShield } from '@/ui/controls';
import { ContextMenuProvider } from '@/ui/menu';
import { BottomSheetProvider } from '@/ui/sheets';
import { ThemeProvider, useTheme } from '@/ui/theme';
import { Toaster } from '@/ui/toasts';
import { sections } from './sections';

/** `?section=inputs&theme=dark` chooses the section and the theme. */
const asked = new URLSearchParams(location.search);
/**
 * Without a query, or with an unknown name, the first entry of the map is shown: a Map keeps the
 * order of insertion, so that is `typography`. The `!` holds only while the map has at least one
 * entry.
 */
const Section = sections.get(asked.get('section') ?? '') ?? [...sections.values()][0]!;
/**
 * Any value but exactly `dark` gives `default`, so the `light` that openGallery sends needs no
 * case of its own.
 */
const variant = asked.get('theme') === 'dark' ? 'dark' : 'default';
const { store } = createStore();
/**
 * Reads find nothing and writes are dropped, so a test can't inherit a theme from an earlier load.
 */
const noStorage = { getString: () => undefined, set: () => {} };

/**
 * This is a component of its own because useTheme has to run below ThemeProvider, which Gallery
 * itself renders.
 */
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
    <Provider store={store}>
      <GestureHandlerRootView {...SEES_TOUCHES} style={{ flex: 1 }}>
        <SafeAreaProvider initialMetrics={initialWindowMetrics}>
          <ThemeProvider storage={noStorage} variant={variant}>
            <BottomSheetProvider>
              <ContextMenuProvider>
                <Page />
              </ContextMenuProvider>
            </BottomSheetProvider>
            <TapShield />
            <Toaster topOffset={24} bottomOffset={24} />
            <VorlixAlertHost />
            <IdentityCaptchaHost />
          </ThemeProvider>
        </SafeAreaProvider>
      </GestureHandlerRootView>
    </Provider>
  );
}

// The name here and in runApplication must be the same, or the application isn't found.
AppRegistry.registerComponent('gallery', () => Gallery);
AppRegistry.runApplication('gallery', { rootTag: document.getElementById('root') });

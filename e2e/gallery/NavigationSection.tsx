/*
 * Runs a small stack navigator of its own, in which the first screen opens a sheet and a button
 * inside that sheet moves on to the second screen. The sheet is presented through a ref, and its
 * dismissal is written to the console.
 */
import { NavigationContainer, NavigationIndependentTree, useNavigation } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useRef } from 'react';
import { View } from 'react-native';
import { BottomSheetComponent, type BottomSheetHandle } from '@/ui/sheets';
import { Typography } from '@/ui/typography';
import { GalleryButton } from './GalleryButton';

type Screens = { First: undefined; Second: undefined };

const Stack = createNativeStackNavigator<Screens>();

/**
 * Takes the navigation from context and not from props, so it has to be rendered where the context
 * of the stack reaches, even as content of a sheet.
 */
function GoOn() {
  const navigation = useNavigation<{ navigate: (screen: keyof Screens) => void }>();
  return <GalleryButton name="Go on" onPress={() => navigation.navigate('Second')} />;
}

function First() {
  const sheet = useRef<BottomSheetHandle>(null);
  return (
    <View>
      <GalleryButton name="Open" onPress={() => sheet.current?.present()} />
      <BottomSheetComponent ref={sheet} onDismiss={() => console.info('dismissed')}>
        <GoOn />
      </BottomSheetComponent>
    </View>
  );
}

const Second = () => <Typography>The second screen</Typography>;

/** A screen with a sheet that leads to the next screen. */
export function NavigationSection() {
  // The independent tree lets this container sit inside another navigation container, which React
  // Navigation otherwise refuses.
  return (
    <View style={{ height: 700 }}>
      <NavigationIndependentTree>
        <NavigationContainer>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="First" component={First} />
            <Stack.Screen name="Second" component={Second} />
          </Stack.Navigator>
        </NavigationContainer>
      </NavigationIndependentTree>
    </View>
  );
}

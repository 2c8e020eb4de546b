/*
 * Places its children in the single screen of a nested stack, inside a scroll view and a box of
 * the given height. The children travel through a context, because the navigator creates the
 * screen itself and passes it no children.
 */
import { NavigationContainer, NavigationIndependentTree } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { createContext, type ReactNode, use } from 'react';
import { ScrollView, View } from 'react-native';

const Content = createContext<ReactNode>(null);
const Stack = createNativeStackNavigator<{ Only: undefined }>();
/**
 * Defined once at module level, so that new children update the screen through the context instead
 * of mounting a new component type.
 */
const Only = () => <ScrollView contentContainerStyle={{ gap: 16 }}>{use(Content)}</ScrollView>;

/** A navigator with one screen, for controls that ask whether their screen is in front. */
export const OneScreen = ({ children, height }: { children: ReactNode; height: number }) => (
  <View style={{ height }}>
    <NavigationIndependentTree>
      <NavigationContainer>
        <Content value={children}>
          <Stack.Navigator screenOptions={{ headerShown: false }}>
            <Stack.Screen name="Only" component={Only} />
          </Stack.Navigator>
        </Content>
      </NavigationContainer>
    </NavigationIndependentTree>
  </View>
);

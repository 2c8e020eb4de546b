import { Button } from 'react-native';
import Animated from 'react-native-reanimated';
import { runApplication } from '../application';

/** The least that the application could be. */
runApplication(() => (
  <Animated.View>
    <Button title="Ready" />
  </Animated.View>
));

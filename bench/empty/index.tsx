import { Button } from 'react-native';
import Animated from 'react-native-reanimated';
import { runApplication } from '../application';

/** An empty application with the same libraries: the least that a start can cost. */
runApplication(() => (
  <Animated.View>
    <Button title="Ready" />
  </Animated.View>
));

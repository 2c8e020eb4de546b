import { AppRegistry } from 'react-native';
import { App } from '@/app/App';

AppRegistry.registerComponent('vorlixmail', () => App);
if (typeof document !== 'undefined') {
  AppRegistry.runApplication('vorlixmail', { rootTag: document.getElementById('root') });
}

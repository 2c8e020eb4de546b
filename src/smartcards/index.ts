export { SmartCards } from './view/SmartCards';

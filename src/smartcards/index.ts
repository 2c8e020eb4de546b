export { BlockedTrackers } from './BlockedTrackers';

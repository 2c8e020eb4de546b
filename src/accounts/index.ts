export { BusinessBadge } from './BusinessBadge';

export { AliasTypeIcon } from './aliases/AliasTypeIcon';

export { EdgeBlur } from './EdgeBlur';

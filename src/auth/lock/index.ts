export * from './pin';
export { securitySelectors } from './securitySelectors';
export { securityActions, securityReducer } from './securitySlice';

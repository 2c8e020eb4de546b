import { createAction } from '@reduxjs/toolkit';

/**
 * The active account is replaced by another one or signed out. The root reducer then resets all slices except those
 * named as staying. Those remove the account's data by their own rules.
 */
export const accountLeft = createAction('store/accountLeft');

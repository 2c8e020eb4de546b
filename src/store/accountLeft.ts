import { createAction } from '@reduxjs/toolkit';

/**
 * The account on screen gives way to another or to nobody. The root reducer lets every slice begin anew that isn't
 * named as staying; what a slice that stays holds of the account goes by a rule of its own.
 */
export const accountLeft = createAction('store/accountLeft');

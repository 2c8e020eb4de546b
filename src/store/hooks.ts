/*
 * Binds the store's state and dispatch types to the React Redux hooks.
 */
import { useDispatch, useSelector } from 'react-redux';
import type { AppDispatch, StoreState } from './state';

export const useAppDispatch = useDispatch.withTypes<AppDispatch>();
export const useAppSelector = useSelector.withTypes<StoreState>();

import { createContext, useContext } from 'react';
import type { View } from 'react-native';

/** Brings a place into view that lies so far below the top of a view in the open thread. */
export type ShowPlace = (view: View, top: number) => void;

const ShowPlaceContext = createContext<ShowPlace>(() => {});

export const ShowPlaceProvider = ShowPlaceContext.Provider;
export const useShowPlace = (): ShowPlace => useContext(ShowPlaceContext);

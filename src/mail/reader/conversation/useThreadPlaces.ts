import { createContext, useContext } from 'react';
import type { View } from 'react-native';

/** Places within a view of the open thread, told by how far they lie below its top. */
export interface ThreadPlaces {
  /** Brings it into view. */
  showPlace: (view: View, top: number) => void;
  /** What stands below it has moved down. Whoever reads there does not notice. */
  keepPlace: (view: View, top: number, distance: number) => void;
}

const ThreadPlacesContext = createContext<ThreadPlaces>({ showPlace: () => {}, keepPlace: () => {} });

export const ThreadPlacesProvider = ThreadPlacesContext.Provider;
export const useThreadPlaces = (): ThreadPlaces => useContext(ThreadPlacesContext);

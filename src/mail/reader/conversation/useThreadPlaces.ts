import { createContext, useContext } from 'react';
import type { View } from 'react-native';

/** Scrolls the open thread. `top` is a distance from the top of `view`. */
export interface ThreadPlaces {
  /** Scrolls to the place. */
  showPlace: (view: View, top: number) => void;
  /**
   * Scrolls along when the content below `top` has moved down by `distance`, so that the text on screen stays in place.
   */
  keepPlace: (view: View, top: number, distance: number) => void;
}

const ThreadPlacesContext = createContext<ThreadPlaces>({ showPlace: () => {}, keepPlace: () => {} });

export const ThreadPlacesProvider = ThreadPlacesContext.Provider;
export const useThreadPlaces = (): ThreadPlaces => useContext(ThreadPlacesContext);

/**
 * Shapes of the UI state, with the update prompt nested under modals.
 */
export interface UpdatePrompt {
  isOpen: boolean;
  type: 'required' | 'recommended' | null;
  latestVersion: string | null;
}

export interface UiState {
  modals: { update: UpdatePrompt };
  hapticsEnabled: boolean;
  openBottomSheets: number;
}

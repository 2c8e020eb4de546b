/**
 * Callers are checked against the browser's side of a capability and never ask where they run. So whatever it
 * promises, the phone's side must keep: where it does not, a type error shows here.
 */
type Kept<Promised, Phone extends Promised> = Phone;

/**
 * Pairs each browser module with its phone counterpart, as types only: nothing is loaded when the
 * application runs. The phone's module must export at least what the browser's does, with types
 * that fit; further exports are allowed. The browser's declared types set the measure, so they
 * must be wide enough for both. `SCREENS_SLIDE_IN`, for example, is declared `boolean` in the
 * browser's file, because an inferred `false` would refuse the phone's `true`. A pair is compared
 * only if it stands in this list, so a new capability with two sides needs its own line here.
 */
export type Sides = [
  Kept<typeof import('./aes'), typeof import('./aes.native')>,
  Kept<typeof import('./analytics'), typeof import('./analytics.native')>,
  Kept<typeof import('./appearance'), typeof import('./appearance.native')>,
  Kept<typeof import('./appState'), typeof import('./appState.native')>,
  Kept<typeof import('./backButton'), typeof import('./backButton.native')>,
  Kept<typeof import('./base64'), typeof import('./base64.native')>,
  Kept<typeof import('./biometrics'), typeof import('./biometrics.native')>,
  Kept<typeof import('./buildSettings'), typeof import('./buildSettings.native')>,
  Kept<typeof import('./captchaFrame'), typeof import('./captchaFrame.native')>,
  Kept<typeof import('./clipboard'), typeof import('./clipboard.native')>,
  Kept<typeof import('./connectivity'), typeof import('./connectivity.native')>,
  Kept<typeof import('./contextClick'), typeof import('./contextClick.native')>,
  Kept<typeof import('./deviceInfo'), typeof import('./deviceInfo.native')>,
  Kept<typeof import('./downloads'), typeof import('./downloads.native')>,
  Kept<typeof import('./fileAddress'), typeof import('./fileAddress.native')>,
  Kept<typeof import('./fileHandover'), typeof import('./fileHandover.native')>,
  Kept<typeof import('./files'), typeof import('./files.native')>,
  Kept<typeof import('./fileTransfer'), typeof import('./fileTransfer.native')>,
  Kept<typeof import('./filePickers'), typeof import('./filePickers.native')>,
  Kept<typeof import('./haptics'), typeof import('./haptics.native')>,
  Kept<typeof import('./imageCaches'), typeof import('./imageCaches.native')>,
  Kept<typeof import('./keyboardFocus'), typeof import('./keyboardFocus.native')>,
  Kept<typeof import('./keyDerivation'), typeof import('./keyDerivation.native')>,
  Kept<typeof import('./keyValueStore'), typeof import('./keyValueStore.native')>,
  Kept<typeof import('./links'), typeof import('./links.native')>,
  Kept<typeof import('./locale'), typeof import('./locale.native')>,
  Kept<typeof import('./lottie'), typeof import('./lottie.native')>,
  Kept<typeof import('./photoLibrary'), typeof import('./photoLibrary.native')>,
  Kept<typeof import('./random'), typeof import('./random.native')>,
  Kept<typeof import('./runtime'), typeof import('./runtime.native')>,
  Kept<typeof import('./screenTransition'), typeof import('./screenTransition.native')>,
  Kept<typeof import('./secureStore'), typeof import('./secureStore.native')>,
  Kept<typeof import('./sha256'), typeof import('./sha256.native')>,
  Kept<typeof import('./systemBars'), typeof import('./systemBars.native')>,
  Kept<typeof import('./typedKeys'), typeof import('./typedKeys.native')>,
  Kept<typeof import('./webPage'), typeof import('./webPage.native')>,
];

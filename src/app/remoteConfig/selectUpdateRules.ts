/*
 * Turns the unchecked remote value into complete update rules. The schemas reduce whatever is
 * stored to known fields of the right type, and `overlay` then lays these over the built-in rules.
 */
import { createSelector } from '@reduxjs/toolkit';
import * as v from 'valibot';
import { isWebDistribution } from '@/platform/updater';
import type { RemoteConfigState } from '@/store/state';
import {
  APP_UPDATE_CONFIG_KEY,
  type AppUpdateConfig,
  initialAppUpdateConfig,
  type PlatformUpdateConfig,
} from './updateRules';

type WithRemoteConfig = { firebaseRemoteConfig: RemoteConfigState };

/** Treats a field of a wrong type as missing, so that no configuration can crash the application. */
const missing = <Schema extends v.GenericSchema>(schema: Schema) => v.fallback(v.optional(schema), undefined);

/**
 * Each field falls back alone, so one bad field doesn't discard its neighbours. A value that isn't
 * an object becomes `{}`, which leaves the built-in rule unchanged.
 */
const PLATFORM = v.fallback(
  v.object({
    recommended: missing(v.string()),
    required: missing(v.string()),
    recommendedEnabled: missing(v.boolean()),
    requiredEnabled: missing(v.boolean()),
    recommendedFrom: missing(v.string()),
    storeUrl: missing(v.pipe(v.string(), v.regex(/^(https|market):\/\//i))),
  }),
  {},
);

const CONFIG = v.fallback(
  v.object({
    android: v.optional(PLATFORM, {}),
    androidWeb: v.optional(PLATFORM, {}),
    recommendedOncePerSession: missing(v.boolean()),
  }),
  { android: {}, androidWeb: {} },
);

function overlay(rule: PlatformUpdateConfig, remote: Partial<PlatformUpdateConfig>): PlatformUpdateConfig {
  // Rejected fields arrive as `undefined`, and spreading them would erase built-in values. For `{
  // required: '2.0.0', storeUrl: undefined }` only `required` is replaced.
  const set = Object.entries(remote).filter(([, value]) => value !== undefined);
  return { ...rule, ...Object.fromEntries(set) };
}

export const selectIsLoadedConfig = ({ firebaseRemoteConfig }: WithRemoteConfig): boolean =>
  firebaseRemoteConfig.isLoaded;

/**
 * Memoized on the stored value: the same reference gives the same result object, so subscribers
 * don't render again needlessly. The rule for `ios` is taken from the built-in values alone.
 */
export const selectAppUpdateConfig: (state: WithRemoteConfig) => AppUpdateConfig = createSelector(
  ({ firebaseRemoteConfig }: WithRemoteConfig) => firebaseRemoteConfig.config[APP_UPDATE_CONFIG_KEY],
  (stored) => {
    // The outer fallback covers a missing or malformed value, so this doesn't throw for bad data.
    const { android, androidWeb, recommendedOncePerSession } = v.parse(CONFIG, stored);
    return {
      ios: initialAppUpdateConfig.ios,
      android: overlay(initialAppUpdateConfig.android, android),
      androidWeb: overlay(initialAppUpdateConfig.androidWeb, androidWeb),
      recommendedOncePerSession:
        recommendedOncePerSession ?? initialAppUpdateConfig.recommendedOncePerSession,
    };
  },
);

/** The rules for the platform of this build. */
export const selectPlatformUpdateConfig = (state: WithRemoteConfig): PlatformUpdateConfig =>
  selectAppUpdateConfig(state)[isWebDistribution() ? 'androidWeb' : 'android'];

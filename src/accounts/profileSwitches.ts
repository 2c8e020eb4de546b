/** The switches that the service stores in the profile, each with what counts if the profile doesn't say it. */
export const PROFILE_SWITCHES = { securityHelperEnabled: false, signaturesEnabled: true };

export type ProfileSwitch = keyof typeof PROFILE_SWITCHES;

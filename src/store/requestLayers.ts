/** All request layers, by the names of their caches in the store. */
export const REQUEST_LAYERS = [
  'aiApi',
  'authApi',
  'userApi',
  'mailboxApi',
  'messageApi',
  'aliasApi',
  'settingApi',
  'blacklistApi',
  'composerApi',
  'voiceApi',
  'securityHelperApi',
  'signatureApi',
  'enterpriseApi',
] as const;

export type RequestLayerName = (typeof REQUEST_LAYERS)[number];

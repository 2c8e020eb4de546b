/** Values as they appear in the service's records of an organisation. */

export const MEMBER_DOMAIN_ROLE = { OWNER: 'owner', ADMIN: 'admin', MEMBER: 'member' } as const;

/**
 * The first two are states of a member; "all" makes sense only in a filter.
 */
export const MEMBER_ACTIVITY_STATUS_FILTER = { ACTIVE: 'active', DELETED: 'deleted', ALL: 'all' } as const;

/**
 * As const keeps the literal types, here and in the other tables, so a misspelt value can fail the
 * type check.
 */
export const ENTERPRISE_DOMAIN_STATUS = {
  PENDING: 'pending',
  OWNERSHIP_VERIFIED: 'ownership_verified',
  ACTIVE: 'active',
  SUSPENDED: 'suspended',
  EXPIRED: 'expired',
} as const;

/**
 * The presentation of a domain counts the days to its end only for "purchased".
 */
export const ENTERPRISE_DOMAIN_ACQUISITION_TYPE = { CONNECTED: 'connected', PURCHASED: 'purchased' } as const;

/**
 * Some values begin with another one, such as "storage_limit_close" with "storage_limit", so
 * compare them whole, never by prefix.
 */
export const WORKSPACE_NOTIFICATION_TYPE = {
  RENEW_DOMAIN: 'renew_domain',
  RENEW_DOMAIN_FAILED: 'renew_domain_failed',
  DNS_VERIFICATION: 'dns_verification',
  DOMAIN_EXPIRING: 'domain_expiring',
  DOMAIN_VERIFICATION_FAILED: 'domain_verification_failed',
  DOMAIN_EXPIRED: 'domain_expired',
  TARIFF_LIMIT: 'tariff_limit',
  SUBSCRIPTION_AUTORENEW_FAILED: 'subscription_autorenew_failed',
  PAYMENT_METHOD_EXPIRING: 'payment_method_expiring',
  PAYMENT_METHOD_EXPIRED: 'payment_method_expired',
  WORKSPACE_DELETED: 'workspace_deleted',
  GHOST_SEAT: 'ghost_seat',
  INVITE_LINK_EXPIRED: 'invite_link_expired',
  USER_LOCKED: 'user_locked',
  STORAGE_LIMIT_CLOSE: 'storage_limit_close',
  STORAGE_LIMIT: 'storage_limit',
} as const;

export const WORKSPACE_NOTIFICATION_LEVEL = {
  INFO: 'info',
  WARNING: 'warning',
  CRITICAL: 'critical',
} as const;

/**
 * WORKSPACE_NEUTRAL_COPY has a sentence for each of these three states.
 */
export const WORKSPACE_OVERVIEW_SUBSCRIPTION_MESSAGE = {
  PAYMENT_DECLINED: 'payment_declined',
  CARD_EXPIRED: 'card_expired',
  CARD_EXPIRES_SOON: 'card_expires_soon',
} as const;

/**
 * These are also the keys of LIMIT_PHRASES; a value without a phrase there is left out of the
 * downgrade message.
 */
export const WORKSPACE_SCHEDULED_DOWNGRADE_EXCEEDED_LIMIT = {
  ALIASES: 'aliases',
  HIDDEN_ALIASES: 'hiddenAliases',
  SIGNATURES: 'signatures',
  STORAGE: 'storage',
} as const;

/** The application sells nothing. These texts say so, or what is wrong with a payment, without asking the user to buy. */
export const WORKSPACE_NEUTRAL_COPY = {
  paymentDeclined: 'The last payment for your organization didn’t go through.',
  cardExpired: 'The payment card for your organization has expired.',
  cardExpiringSoon: 'The payment card for your organization expires soon.',
  planChangeUnavailable: 'Plan changes aren’t available in the app.',
  billingDetailsUnavailable: 'Billing details aren’t available in the app.',
  domainRenewalUnavailable: 'Domain renewal isn’t available in the app.',
  actionUnavailable: 'This action isn’t available in the app.',
} as const;

const NO_HANDOFF = Object.freeze({ kind: 'none' } as const);

/** The link to payments outside of the application: none. */
export const getWorkspaceBillingHandoff = () => NO_HANDOFF;

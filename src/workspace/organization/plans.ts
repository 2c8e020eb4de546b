/*
 * Gives plans their display names and writes the message for a blocked downgrade. The title
 * becomes a display name, whose lower-case form finds the plan's limits. The exceeded limits then
 * become phrases in one sentence, or a general sentence if the plan or all of the limits are
 * unknown.
 */
import type { ExceededPlanLimit, WorkspaceOverview } from '../types';

const PLAN_NAMES = new Map([
  ['starter', 'Starter'],
  ['standard', 'Standard'],
  ['business', 'Business'],
  ['premium', 'Premium'],
]);

export function getEnterpriseTariffDisplayName(title: string | null | undefined): string | null {
  // A blank title counts as none. An unknown name is trimmed but keeps its capitals.
  const name = title?.trim();
  return name ? (PLAN_NAMES.get(name.toLowerCase()) ?? name) : null;
}

/** The limits of a plan for each user; null: unlimited. */
interface PlanAllowances {
  aliases: number;
  signatures: number | null;
  hiddenAliases: number | null;
  storageGb: number;
}

/**
 * By the plan's name in lower case. Empty: the service doesn't send these limits yet, so the notice names no numbers.
 */
const PLAN_ALLOWANCES = new Map<string, PlanAllowances>();

export const SCHEDULED_DOWNGRADE_COPY = {
  title: 'Plan downgrade',
  blocked: (name: string, limits: string) =>
    `Scheduled downgrade to ${name} is blocked — some users exceed ${limits} limits on the new plan.`,
  blockedFallback: (name: string) =>
    `Scheduled downgrade to ${name} is blocked — some users exceed the new plan limits.`,
};

/**
 * The Record type demands a phrase for each limit in ExceededPlanLimit.
 */
const LIMIT_PHRASES: Record<ExceededPlanLimit, (plan: PlanAllowances) => string> = {
  aliases: ({ aliases }) => `aliases (${aliases}/user)`,
  signatures: ({ signatures }) => (signatures === null ? 'signatures' : `signatures (${signatures}/user)`),
  // No number is shown: 0 reads as "not in plan", while 5 and null both give the bare name.
  hiddenAliases: ({ hiddenAliases }) =>
    hiddenAliases === 0 ? 'Hide My Email (not in plan)' : 'Hide My Email',
  storage: ({ storageGb }) => `storage (${storageGb} GB/user)`,
};

type ScheduledDowngrade = NonNullable<NonNullable<WorkspaceOverview['subscription']>['scheduledDowngrade']>;

export function buildScheduledDowngradeBlockedMessage(
  { tariffTitle, exceededLimits }: ScheduledDowngrade,
  allowances: ReadonlyMap<string, PlanAllowances> = PLAN_ALLOWANCES,
): string {
  const name = getEnterpriseTariffDisplayName(tariffTitle) ?? 'another plan';
  const plan = allowances.get(name.toLowerCase());
  // Drops values without a phrase of their own, including inherited names such as "constructor",
  // which would break the call below.
  const limits = exceededLimits.filter((limit) => Object.hasOwn(LIMIT_PHRASES, limit));
  if (!plan || limits.length === 0) return SCHEDULED_DOWNGRADE_COPY.blockedFallback(name);
  return SCHEDULED_DOWNGRADE_COPY.blocked(name, limits.map((limit) => LIMIT_PHRASES[limit](plan)).join(', '));
}

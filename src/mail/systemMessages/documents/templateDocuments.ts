import { aliasesHtml, deviceHtml, discordHtml, ecosystemHtml, linksHtml, welcomeHtml } from './cardDocuments';
import { memberEcosystemHtml, ownerEcosystemHtml, ownerWelcomeHtml } from './workspaceDocuments';

/** The documents of system messages, by kind. A "promotion" brings its own body. */
export const TEMPLATE_DOCUMENTS: ReadonlyMap<string, string> = new Map([
  ['welcome', welcomeHtml],
  ['aliases', aliasesHtml],
  ['discord', discordHtml],
  ['links', linksHtml],
  ['ecosystem', ecosystemHtml],
  ['login-alert', deviceHtml],
  ['owner-welcome', ownerWelcomeHtml],
  ['owner-ecosystem', ownerEcosystemHtml],
  ['member-ecosystem', memberEcosystemHtml],
]);

import type { ComponentType } from 'react';
import { AlertsSection } from './AlertsSection';
import { AliasesSection } from './AliasesSection';
import { AttachmentsSection } from './AttachmentsSection';
import { AvatarSection } from './AvatarSection';
import { CaptchaSection } from './CaptchaSection';
import { ControlsSection } from './ControlsSection';
import { EditorSection } from './EditorSection';
import { IconsSection } from './IconsSection';
import { InputsSection } from './InputsSection';
import { MailListSection } from './MailListSection';
import { MailPagesSection } from './MailPagesSection';
import { MenusSection } from './MenusSection';
import { NavigationSection } from './NavigationSection';
import { ReaderSection } from './ReaderSection';
import { RecoverySection } from './RecoverySection';
import { SettingsSection } from './SettingsSection';
import { SheetsSection } from './SheetsSection';
import { SplashSection } from './SplashSection';
import { StepsSection } from './StepsSection';
import { ToastsSection } from './ToastsSection';
import { TypographySection } from './TypographySection';
import { VerificationSection } from './VerificationSection';
import { WebPageSection } from './WebPageSection';

/** The sections by the names that the address uses. */
export const sections = new Map<string, ComponentType>([
  ['typography', TypographySection],
  ['icons', IconsSection],
  ['toasts', ToastsSection],
  ['avatar', AvatarSection],
  ['inputs', InputsSection],
  ['settings', SettingsSection],
  ['splash', SplashSection],
  ['controls', ControlsSection],
  ['captcha', CaptchaSection],
  ['alerts', AlertsSection],
  ['menus', MenusSection],
  ['steps', StepsSection],
  ['recovery', RecoverySection],
  ['sheets', SheetsSection],
  ['navigation', NavigationSection],
  ['verification', VerificationSection],
  ['mailList', MailListSection],
  ['editor', EditorSection],
  ['webPage', WebPageSection],
  ['reader', ReaderSection],
  ['attachments', AttachmentsSection],
  ['mailPages', MailPagesSection],
  ['aliases', AliasesSection],
]);

import { phoneModule } from './phoneModule.native';

export function hideInRecentApplications(isHidden: boolean): void {
  phoneModule
    .hideInRecentApplications(isHidden)
    .catch((error) => console.warn('[Security] The last picture can’t be hidden:', error));
}

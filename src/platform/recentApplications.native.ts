import { phoneModule } from './phoneModule.native';

export function hideInRecentApplications(isHidden: boolean): void {
  phoneModule
    .hideInRecentApplications(isHidden)
    .catch((error) =>
      console.warn('[Security] The screen can’t be hidden in the list of recent applications:', error),
    );
}

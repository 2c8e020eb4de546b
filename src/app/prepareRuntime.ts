import { CAPTCHA_PAGE_URL } from '@/deployment/environment';
import { allowFrame, installRandomSource, prepareRuntime } from '@/platform/runtime';
import { loadSecureStore } from '@/platform/secureStore';

installRandomSource();
prepareRuntime();
// Others read it while the modules load; nothing is drawn before.
void loadSecureStore();
allowFrame(CAPTCHA_PAGE_URL);

import { CAPTCHA_PAGE_URL } from '@/deployment/environment';
import { allowFrame, installRandomSource, prepareRuntime } from '@/platform/runtime';
import { loadSecureStore } from '@/platform/secureStore';

installRandomSource();
prepareRuntime();
// Begins to load the secure values while the other modules load. Nothing is drawn before they are there.
void loadSecureStore();
allowFrame(CAPTCHA_PAGE_URL);

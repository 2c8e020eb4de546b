import { CAPTCHA_PAGE_URL } from '@/deployment/environment';
import { allowFrame, installRandomSource, prepareRuntime } from '@/platform/runtime';

installRandomSource();
prepareRuntime();
allowFrame(CAPTCHA_PAGE_URL);

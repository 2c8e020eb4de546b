import { installRandomSource, prepareRuntime } from '@/platform/runtime';

installRandomSource();
prepareRuntime();

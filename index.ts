// First: the modules below draw random values and read stored data while they load.
import './src/app/prepareRuntime';
import { registerApplication } from './src/app/registerApplication';

registerApplication();

/*
 * Leaves the choice of type to the phone's own module.
 */
import { phoneModule } from './phoneModule.native';

export const getTypeByName = (name: string): Promise<string> => phoneModule.getTypeByName(name);

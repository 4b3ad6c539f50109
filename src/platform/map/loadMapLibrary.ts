import { mapLibrary } from './mapLibrary';

export const loadMapLibrary = async () => mapLibrary;

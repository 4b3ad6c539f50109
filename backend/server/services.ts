import { legalPages } from './app/legalPages';
import { versionPolicy } from './app/versionPolicy';
import { answerGateway } from './assistant/answers/answerGateway';
import { assistantService } from './assistant/assistantService';
import { speechService } from './assistant/speech';
import { sampleInvoices } from './documents/samplePages';
import { identityService } from './identity/identityService';
import { geocoder } from './maps/geocoder';
import { mapTiles } from './maps/mapTiles';
import { placesService } from './maps/places';
import { routeService } from './maps/routeService';
import { objectStorage } from './objects/objectStorage';
import { productPictures } from './pictures/productPictures';
import { qrImages } from './pictures/qrImages';
import { pushService } from './push/pushService';
import type { Service } from './service';

/**
 * Services beside tables, row changes, buckets and functions. The gateway asks them for no key: each checks what its
 * production counterpart would.
 */
export const services: Service[] = [
  assistantService,
  answerGateway,
  speechService,
  identityService,
  objectStorage,
  placesService,
  geocoder,
  mapTiles,
  routeService,
  pushService,
  qrImages,
  productPictures,
  sampleInvoices,
  versionPolicy,
  legalPages,
];

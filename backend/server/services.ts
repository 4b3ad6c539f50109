import { answerGateway } from './assistant/answers/answerGateway';
import { assistantService } from './assistant/assistantService';
import { sampleInvoices } from './documents/samplePages';
import { geocoder } from './geocoder';
import { identityService } from './identity/identityService';
import { legalPages } from './legalPages';
import { mapTiles } from './mapTiles';
import { objectStorage } from './objects/objectStorage';
import { productPictures } from './pictures/productPictures';
import { placesService } from './places';
import { pushService } from './push/pushService';
import { qrImages } from './qrImages';
import { routeService } from './routeService';
import type { Service } from './service';
import { speechService } from './speech';
import { versionPolicy } from './versionPolicy';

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

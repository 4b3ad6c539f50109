import { speechToken } from '../assistant/speech';
import type { ServerlessFunction } from '../service';
import { createCognitoUser } from './createCognitoUser';
import { documentIntelligence } from './documentIntelligence';
import { downloadAddress, presign } from './objectAddresses';
import { whatsappSend, whatsappTemplates } from './whatsapp';

/** Called with the publishable key, which the gateway has checked. */
export const functions: Record<string, ServerlessFunction> = {
  'deepgram-token': speechToken,
  'document-intelligence': documentIntelligence,
  's3-presign': presign,
  'get-download-url': downloadAddress,
  'whatsapp-templates': whatsappTemplates,
  'whatsapp-send': whatsappSend,
};

/** Called with an employee's ID token, which each of these checks itself. */
export const employeeFunctions: Record<string, ServerlessFunction> = {
  'create-cognito-user': createCognitoUser,
};

import { randomUUID } from 'node:crypto';
import { addressOf, signedAddress } from '../objects/address';
import type { ServerlessFunction } from '../service';

const refuse = (error: string) => Response.json({ error }, { status: 400 });

/** Whether a text can be one folder or file name in a key, without leading to another folder. */
const isName = (text: unknown): text is string =>
  typeof text === 'string' && /^[^/\\\p{Cc}]{1,200}$/u.test(text) && !/^\.+$/.test(text);

/** Gives a one-time address to upload to. A photo's key is made here; a document brings its own, under its company. */
export const presign: ServerlessFunction = async (request, { url }) => {
  const { action, companyId, ...file } = await request.json().catch(() => ({}));
  if (action !== 'put' || !isName(companyId)) return refuse('Unknown upload');
  const key = file.key ?? photoKey(companyId, file);
  const steps = String(key).split('/');
  if (!steps.every(isName) || steps[1] !== companyId) return refuse('Invalid object key');
  return Response.json({
    key,
    uploadUrl: signedAddress(url, 'PUT', key, 15),
    publicUrl: addressOf(url, key),
  });
};

const photoKey = (companyId: string, { folder, entityId, extension }: Record<string, string | undefined>) => {
  const entity = entityId?.replace(/[^\w.-]+/g, '-');
  return `${folder}/${companyId}/${entity ? `${entity}-` : ''}${randomUUID()}.${extension}`;
};

export const downloadAddress: ServerlessFunction = async (request, { url }) => {
  const { filePath } = await request.json().catch(() => ({}));
  if (!filePath || !String(filePath).split('/').every(isName)) return refuse('Invalid file path');
  return Response.json({ downloadUrl: signedAddress(url, 'GET', filePath, 60) });
};

/** Stands in for WhatsApp Business messaging: every connection has these templates, and a message is a line in the terminal. */
import { randomUUID } from 'node:crypto';
import type { Database } from '../postgres/database';
import { ownTables } from '../postgres/ownTables';
import type { ServerlessFunction } from '../service';

const TEMPLATES = [
  {
    name: 'new_collection',
    language: 'en',
    status: 'APPROVED',
    body: 'Hello {{1}}, our new collection has arrived. Visit the showroom this week and see it first.',
  },
  {
    name: 'new_collection',
    language: 'ar',
    status: 'APPROVED',
    body: 'مرحباً {{1}}، وصلت تشكيلتنا الجديدة. زوروا صالة العرض هذا الأسبوع.',
  },
  {
    name: 'weekend_offer',
    language: 'en',
    status: 'APPROVED',
    body: 'Hello {{1}}, delivery and assembly are free on every order placed this weekend.',
  },
  { name: 'clearance_sale', language: 'en', status: 'PENDING', body: 'Display pieces at half price.' },
];

/** What has been "delivered", so that a message which is sent again goes out once. */
const ready = ownTables(`
  create schema if not exists whatsapp;
  create table if not exists whatsapp.messages (
    id uuid primary key,
    connection_id uuid not null,
    recipient text not null,
    template text not null,
    sent_at timestamptz not null default now()
  );`);

const refuse = (error: string, status = 400) => Response.json({ error }, { status });
const noConnection = () => refuse('No such active WhatsApp connection', 404);
const isUuid = (text: unknown) =>
  typeof text === 'string' && /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(text);

async function isConnected(db: Database, id: unknown): Promise<boolean> {
  if (!isUuid(id)) return false;
  const found = await db.query(
    `select 1 from marketing_connections where id = $1 and status = 'active' and platform in ('whatsapp', 'whatsapp_cloud')`,
    [id],
  );
  return found.length > 0;
}

export const whatsappTemplates: ServerlessFunction = async (request, { db }) => {
  if (request.method !== 'GET') return refuse('Use GET', 405);
  const connectionId = new URL(request.url).searchParams.get('connection_id');
  return (await isConnected(db, connectionId)) ? Response.json({ templates: TEMPLATES }) : noConnection();
};

export const whatsappSend: ServerlessFunction = async (request, { db, show }) => {
  if (request.method !== 'POST') return refuse('Use POST', 405);
  const message = (await request.json().catch(() => null)) ?? {};
  const { connection_id, recipient_id, message_id = randomUUID() } = message;
  if (!(await isConnected(db, connection_id))) return noConnection();
  if (typeof recipient_id !== 'string' || !/^\d{10,15}$/.test(recipient_id))
    return refuse('Invalid recipient');
  if (!isUuid(message_id)) return refuse('Invalid message id');
  const template = TEMPLATES.find(
    ({ name, language }) => name === message.template_name && language === message.template_language,
  );
  if (message.content_type !== 'template' || template?.status !== 'APPROVED')
    return refuse('No such approved template');

  await ready(db);
  const fresh = await db.query(
    `insert into whatsapp.messages (id, connection_id, recipient, template) values ($1, $2, $3, $4)
     on conflict do nothing returning id`,
    [message_id, connection_id, recipient_id, template.name],
  );
  if (fresh.length) show(`WhatsApp to ${recipient_id} (${template.name}): ${template.body}`);
  return Response.json({ message_id });
};

import { supabase } from '@/app/backend/client';
import { isPassing, messageOf } from '@/app/backend/failures';
import { derivedId } from '@/app/backend/ids';
import { dataOf, withTimeout } from '@/app/backend/requests';
import { counted } from '@/ui/words';
import type { Choice } from '../choices';
import { digitsOf, isUsableNumber } from '../phoneNumbers';

export type Audience = 'customers' | 'leads';

/** "1 lead", "239 customers" */
export const peopleOf = (audience: Audience, count: number) =>
  counted(count, audience === 'leads' ? 'lead' : 'customer');

export interface BroadcastTemplate extends Choice {
  raw: { name: string; language: string; status?: string; body?: string };
}

export interface BroadcastRecipient extends Choice {
  /** Digits only. */
  phone: string;
}

export interface Broadcast {
  /** Stays the same until everybody has it, also over a restart. */
  id: string;
  /** The user who sends it. */
  by: string | null;
  /** When it was begun. */
  at: string;
  audience: Audience;
  connectionId: string;
  template: BroadcastTemplate;
  /** Phone numbers. */
  recipients: readonly string[];
}

/** Never all columns: a connection's row may hold its access token. */
export async function fetchConnections(companyId: string): Promise<Choice[]> {
  const connections = await dataOf<{ id: string; connection_name: string }[]>(
    supabase
      .from('marketing_connections')
      .select('id, connection_name, platform, status')
      .match({ company_id: companyId, status: 'active' })
      .in('platform', ['whatsapp', 'whatsapp_cloud'])
      .order('connection_name'),
    'wa-connections',
  );
  return connections.map(({ id, connection_name }) => ({ id, name: connection_name }));
}

/** The approved ones. */
export async function fetchTemplates(connectionId: string): Promise<BroadcastTemplate[]> {
  const { data, error } = await withTimeout(
    supabase.functions.invoke(`whatsapp-templates?connection_id=${encodeURIComponent(connectionId)}`, {
      method: 'GET',
    }),
    15_000,
    'wa-templates',
  );
  if (error) throw error;
  const templates: BroadcastTemplate['raw'][] = Array.isArray(data) ? data : (data?.templates ?? []);
  return templates
    .filter(({ status }) => status?.toUpperCase() === 'APPROVED')
    .map((raw) => ({ id: `${raw.name}:${raw.language}`, name: `${raw.name} (${raw.language})`, raw }));
}

/** Those of the 500 newest who can be reached, each number once. */
export async function fetchAudience(companyId: string, audience: Audience): Promise<BroadcastRecipient[]> {
  const rows = await dataOf<(Choice & { whatsapp_number: string | null })[]>(
    supabase
      .from(audience === 'leads' ? 'crm_leads' : 'customers')
      .select('id, name, phone, whatsapp_number')
      .match({ company_id: companyId, is_deleted: false })
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .limit(500),
    'broadcast-audience',
  );
  const byNumber = new Map<string, BroadcastRecipient>();
  for (const row of rows) {
    const phone = digitsOf(row.whatsapp_number ?? row.phone);
    if (isUsableNumber(phone) && !byNumber.has(phone))
      byNumber.set(phone, { id: row.id, name: row.name || 'Unnamed', phone });
  }
  return [...byNumber.values()];
}

/**
 * What has become of a message. One that 'failed' can be sent again once the network or WhatsApp is back; one that was 'refused' would be
 * refused again, such as one to a dead number; one that 'timedOut' may still be delivered.
 */
export type Fate = 'sent' | 'failed' | 'refused' | 'timedOut';

export async function sendMessage(
  { id, connectionId, template: { raw } }: Broadcast,
  phone: string,
): Promise<Fate> {
  const body = {
    // A failure may be a lost answer: by this id the function knows a message that it has delivered already.
    message_id: derivedId(id, phone),
    connection_id: connectionId,
    recipient_id: phone,
    content: raw.body ?? '',
    content_type: 'template',
    template_name: raw.name,
    template_language: raw.language,
  };
  const { error } = await withTimeout(
    supabase.functions.invoke('whatsapp-send', { body }),
    20_000,
    'whatsapp-send',
  ).catch((error) => ({ error }));
  if (!error) return 'sent';
  if (messageOf(error).includes('timed out') || error.context?.status === 504) return 'timedOut';
  return isPassing(error.context ?? error) ? 'failed' : 'refused';
}

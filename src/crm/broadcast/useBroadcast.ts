/*
 * Keeps the choices of the broadcast form and reads what there is to choose from: the company's
 * connections, the templates of the chosen connection and the people of the chosen audience. The
 * progress lives in runBroadcast's module, so a screen opened again during a run still shows it. A
 * press of the button gathers the choices into a Broadcast for askToSend.
 */
import { useState, useSyncExternalStore } from 'react';
import { getCurrentUserId } from '@/app/backend/client';
import { newId } from '@/app/backend/ids';
import { nowIso } from '@/app/backend/nowIso';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { useRead } from '@/ui/read/useRead';
import { useSingleRun } from '@/ui/useSingleRun';
import type { Choice } from '../choices';
import { broadcastProgress, watchBroadcast } from './runBroadcast';
import { askToSend } from './sendBroadcast';
import {
  type Audience,
  type BroadcastTemplate,
  fetchAudience,
  fetchConnections,
  fetchTemplates,
} from './whatsapp';

export function useBroadcast(companyId: string) {
  const leave = useLeaveScreen();
  const [audience, setAudience] = useState<Audience>('customers');
  const [connection, setConnection] = useState<Choice | null>(null);
  const [template, setTemplate] = useState<BroadcastTemplate | null>(null);
  const progress = useSyncExternalStore(watchBroadcast, broadcastProgress);

  const enabled = !!companyId;
  const connections = useRead({
    question: ['crm', 'wa-connections', companyId],
    read: () => fetchConnections(companyId),
    enabled,
    staleTime: 300_000,
    retries: 2,
  });
  const templates = useRead({
    question: ['crm', 'wa-templates', connection?.id],
    read: () => fetchTemplates(connection?.id ?? ''),
    enabled: !!connection,
    staleTime: 300_000,
    retries: 2,
  });
  const reachable = useRead({
    question: ['crm', 'broadcast-audience', companyId, audience],
    read: () => fetchAudience(companyId, audience),
    enabled,
    staleTime: 60_000,
    retries: 2,
  });
  // On an error nobody counts as a recipient, even if older data is at hand. This disables the
  // button while AudienceCard shows the failure.
  const recipients = (!reachable.error && reachable.data) || [];

  const [send] = useSingleRun(async () => {
    if (!connection || !template) return;
    // Each press makes a new id. Message ids are derived from it, so a reused one would make a new
    // broadcast look like messages already delivered.
    const broadcast = {
      id: newId(),
      by: getCurrentUserId(),
      at: nowIso(),
      connectionId: connection.id,
      template,
      audience,
      recipients: recipients.map(({ phone }) => phone),
    };
    await askToSend(broadcast, leave);
  });

  return {
    connection: {
      value: connection,
      options: connections,
      // Templates are read for one connection, so the chosen one is cleared along with it.
      // Otherwise it could be sent through a connection it wasn't read from.
      onChange: (chosen: Choice | null) => {
        setConnection(chosen);
        setTemplate(null);
      },
    },
    template: { value: template, options: templates, onChange: setTemplate },
    audience: { value: audience, onChange: setAudience },
    reachable,
    progress,
    button: {
      label: recipients.length ? `Send to ${recipients.length}` : 'Send Broadcast',
      disabled: !connection || !template || !recipients.length,
      onPress: send,
    },
  };
}

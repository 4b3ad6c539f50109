import { useState, useSyncExternalStore } from 'react';
import { newId } from '@/app/backend/ids';
import { useLeaveScreen } from '@/app/navigation/useLeaveScreen';
import { showAlert } from '@/ui/asking/alerts';
import { useRead } from '@/ui/read/useRead';
import { formatDateTime } from '@/ui/time/dates';
import { useSingleRun } from '@/ui/useSingleRun';
import { counted } from '@/ui/words';
import type { Choice } from '../choices';
import { broadcastProgress, watchBroadcast } from './runBroadcast';
import { sendBroadcast } from './sendBroadcast';
import { findUnfinished } from './unfinished';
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
  });
  const templates = useRead({
    question: ['crm', 'wa-templates', connection?.id],
    read: () => fetchTemplates(connection?.id ?? ''),
    enabled: !!connection,
    staleTime: 300_000,
  });
  const reachable = useRead({
    question: ['crm', 'broadcast-audience', companyId, audience],
    read: () => fetchAudience(companyId, audience),
    enabled,
    staleTime: 60_000,
  });
  const recipients = (!reachable.error && reachable.data) || [];
  const sendLabel = recipients.length ? `Send to ${recipients.length}` : 'Send Broadcast';

  const [askToSend] = useSingleRun(async () => {
    if (!connection || !template) return;
    const broadcast = { id: newId(), connectionId: connection.id, template, audience, recipients };
    const whom = (people: readonly unknown[]) =>
      `${counted(people.length, audience === 'leads' ? 'lead' : 'customer')} on WhatsApp`;
    const rest = await findUnfinished(broadcast);
    if (rest)
      return showAlert(
        'Send the rest?',
        `“${template.name}” was begun on ${formatDateTime(rest.at)} and broke off. The rest goes to ${whom(rest.recipients)}.\n\nThis cannot be undone.`,
        [
          { text: 'Cancel', style: 'cancel' },
          {
            text: `Send to all ${recipients.length} again`,
            style: 'destructive',
            onPress: () => void sendBroadcast(broadcast, leave),
          },
          {
            text: `Send to ${rest.recipients.length}`,
            style: 'destructive',
            onPress: () => void sendBroadcast(rest, leave),
          },
        ],
      );
    showAlert(
      'Send this broadcast?',
      `“${template.name}” will be sent to ${whom(recipients)}.\n\nThis cannot be undone.`,
      [
        { text: 'Cancel', style: 'cancel' },
        { text: sendLabel, style: 'destructive', onPress: () => void sendBroadcast(broadcast, leave) },
      ],
    );
  });

  return {
    connection: {
      value: connection,
      options: connections,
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
      label: sendLabel,
      disabled: !connection || !template || !recipients.length,
      onPress: askToSend,
    },
  };
}

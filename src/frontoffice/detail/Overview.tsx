/*
 * Shows a session at a glance as a column of cards: figures, customer, salesman, start and end,
 * and any remarks. All of it is derived from the session passed in, and there is no state here.
 * The two actions are handed up through callbacks, on which the screen opens its sheets. The
 * wording and colour of the status are looked up once and used both in the figures and in the
 * timeline.
 */
import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { durationText, minutesOf } from '@/customers/visits/visitTime';
import { IconFact } from '@/ui/cards/IconFact';
import { Panel } from '@/ui/cards/Panel';
import { Tallies } from '@/ui/cards/Tally';
import { Button, Card } from '@/ui/kit';
import { theme } from '@/ui/theme';
import { common } from '../commonStyles';
import { getStatusConfig, timeAndDate } from '../sessions/wording';
import { workerName } from '../workerName';
import type { SessionDetail } from './sessionDetail';

const { semantic } = theme.colors;
/**
 * An ended session with one of these statuses has its last step named after the status. With
 * another, such as "active" beside an end time, the step reads "Ended", because a label for a
 * running session would contradict the time next to it.
 */
const NAMED_ENDS = ['completed', 'abandoned', 'transferred'];

interface OverviewProps {
  /**
   * Drawn only when the session has a customer; for a walk-in it is ignored.
   */
  session: SessionDetail;
  /** Shown at the foot of the customer's card: their quotes, orders and invoices at a glance. */
  marks: ReactNode;
  /**
   * Offered only while no customer is linked.
   */
  onLink: () => void;
  /**
   * Offered only while the status is "active", whether or not a salesman is assigned.
   */
  onTransfer: () => void;
}

export function Overview({ session, marks, onLink, onTransfer }: OverviewProps) {
  const { customer, salesman, status, ended_at } = session;
  const look = getStatusConfig(status);
  // Used twice: as a figure in the first card and, while there is no end time, as the elapsed time
  // in the timeline. Nothing here ticks, so a new value appears with the next render.
  const duration = durationText(minutesOf(session));
  // A missing number of products counts as 0. The timeline decides between a finished and a
  // running session by ended_at, not by the status.
  return (
    <>
      <Card style={common.card}>
        <Tallies
          of={[
            { label: 'Products', value: session.products_scanned ?? 0 },
            { label: 'Duration', value: duration },
            { label: 'Status', value: look.label, color: look.color },
          ]}
        />
      </Card>
      <Panel style={common.card} caption="Customer">
        {customer ? (
          <>
            <Text style={common.name}>{customer.name}</Text>
            {customer.code ? <Text style={common.detail}>Code: {customer.code}</Text> : null}
            {customer.phone ? <IconFact icon="call-outline">{customer.phone}</IconFact> : null}
            {customer.email ? <IconFact icon="mail-outline">{customer.email}</IconFact> : null}
            {customer.city ? <IconFact icon="location-outline">{customer.city}</IconFact> : null}
            {marks}
          </>
        ) : (
          <>
            <Text style={[common.detail, common.italic]}>Walk-in Customer</Text>
            <Button title="Link Customer" variant="secondary" icon="link" onPress={onLink} />
          </>
        )}
      </Panel>
      <Panel style={common.card} caption="Assigned Salesman">
        <Text style={common.name}>{salesman ? workerName(salesman) : 'Unassigned'}</Text>
        {salesman?.employee_code ? <Text style={common.detail}>Code: {salesman.employee_code}</Text> : null}
        {status === 'active' && (
          <Button title="Transfer Session" variant="secondary" icon="swap-horizontal" onPress={onTransfer} />
        )}
      </Panel>
      <Panel style={common.card} caption="Session Timeline">
        <Step label="Started" color={semantic.success} text={timeAndDate(session.started_at)} />
        {ended_at ? (
          <Step
            label={NAMED_ENDS.includes(status) ? look.label : 'Ended'}
            color={look.color}
            text={timeAndDate(ended_at)}
          />
        ) : (
          <Step label="In Progress" color={semantic.warning} text={`${duration} elapsed`} />
        )}
      </Panel>
      <Remarks title="Outcome" text={session.outcome} />
      <Remarks title="Notes" text={session.notes} />
    </>
  );
}

/**
 * A line of the timeline: a coloured dot with its label on the left, the time or duration on the
 * right.
 */
const Step = ({ label, color, text }: { label: string; color: string; text: string }) => (
  <View style={common.spread}>
    <IconFact icon="ellipse" color={color}>
      {label}
    </IconFact>
    <Text style={common.detail}>{text}</Text>
  </View>
);

/**
 * Null and empty text both draw nothing, so a session without remarks has no empty panels.
 */
const Remarks = ({ title, text }: { title: string; text: string | null }) =>
  text ? (
    <Panel style={common.card} caption={title}>
      <Text style={common.detail}>{text}</Text>
    </Panel>
  ) : null;

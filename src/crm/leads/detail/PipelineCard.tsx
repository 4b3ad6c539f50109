import { useState } from 'react';
import { Text, View } from 'react-native';
import { BottomSheet } from '@/ui/asking/BottomSheet';
import { Chip } from '@/ui/fields/Chip';
import { Button } from '@/ui/kit';
import { Card, common } from '../../cards';
import { TextField } from '../../form/fields';
import { FC } from '../../form/palette';
import type { LeadRecord } from '../../records';
import { isClosed } from '../leads';
import { LEAD_STATUS_PILLS, OPEN_STAGES } from '../stages';
import { usePipeline } from './usePipeline';

interface PipelineProps {
  lead: LeadRecord;
  onMoved: (changes: Partial<LeadRecord>) => void;
}

const closingNote = ({ status, rejection_reason: reason }: LeadRecord) =>
  status === 'converted'
    ? 'This lead has been converted to a customer. The pipeline is closed.'
    : `Marked lost${reason ? ` — ${reason}` : ''}.`;

export function PipelineCard({ lead, onMoved }: PipelineProps) {
  return (
    <Card>
      <Text style={common.title}>Pipeline</Text>
      {isClosed(lead.status) ? (
        <Text style={common.body}>{closingNote(lead)}</Text>
      ) : (
        <Moves lead={lead} onMoved={onMoved} />
      )}
    </Card>
  );
}

/** The stages and buttons of an open lead, with the sheet that asks why it was lost. */
function Moves({ lead, onMoved }: PipelineProps) {
  const { running, setStage, markLost, convert } = usePipeline(lead, onMoved);
  const [asking, setAsking] = useState(false);
  const [reason, setReason] = useState('');
  return (
    <>
      <View style={common.wrap}>
        {OPEN_STAGES.map((stage) => {
          const { label, color, background } = LEAD_STATUS_PILLS[stage];
          const own = stage === lead.status;
          return (
            <Chip
              key={stage}
              label={label}
              color={color}
              soft={background}
              chosen={own}
              disabled={own || !!running}
              onPress={() => void setStage(stage)}
            />
          );
        })}
      </View>
      <Button
        size="lg"
        title="Convert to Customer"
        icon="feather:user-check"
        loading={running === 'convert'}
        disabled={!!running}
        onPress={convert}
      />
      <Button
        size="lg"
        title="Mark Lost"
        color={FC.red}
        variant="secondary"
        disabled={!!running}
        onPress={() => setAsking(true)}
      />
      <BottomSheet
        visible={asking}
        onClose={() => setAsking(false)}
        title="Mark lead as lost"
        message="Why was it lost? This is what makes the next one winnable."
      >
        <TextField
          multiline
          placeholder="Price too high, bought elsewhere, no response…"
          value={reason}
          onChangeText={setReason}
        />
        <Button
          size="lg"
          title="Mark Lost"
          color={FC.red}
          loading={running === 'lose'}
          disabled={!reason.trim() || running === 'lose'}
          onPress={() => markLost(reason)}
        />
      </BottomSheet>
    </>
  );
}

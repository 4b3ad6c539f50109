import { Text, View } from 'react-native';
import { compactMoney } from '@/ui/amounts/money';
import { Fact } from '@/ui/cards/Fact';
import { Card, common } from '../../cards';
import { pretty } from '../../overview/formats';
import type { LeadRecord } from '../../records';

const filled = (texts: Record<string, string | null | undefined>) =>
  Object.entries(texts).filter(([, text]) => text);

export function DetailsCard({ lead }: { lead: LeadRecord }) {
  const rows = filled({
    Phone: lead.phone,
    WhatsApp: lead.whatsapp_number,
    Email: lead.email,
    Company: lead.company_name,
    Source: pretty(lead.source),
    Priority: pretty(lead.priority),
    'Project type': lead.project_type,
    'Estimated value': lead.estimated_value === null ? null : compactMoney(lead.estimated_value),
    'Lead score': lead.lead_score?.toString(),
    City: lead.city,
  });
  return (
    <Card>
      <Text style={common.title}>Details</Text>
      {rows.map(([label, value]) => (
        <Fact key={label} label={label} value={value} />
      ))}
      {filled({ Requirement: lead.requirement_details, Notes: lead.notes }).map(([label, text]) => (
        <View key={label}>
          <Text style={common.body}>{label}</Text>
          <Text style={common.strong}>{text}</Text>
        </View>
      ))}
    </Card>
  );
}

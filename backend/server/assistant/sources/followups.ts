/*
 * Lists the pending follow-ups that an employee created, as work for `rankWork`. The query settles
 * the due moment and the contact's name, and the mapping links each item to its customer or lead.
 */
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { type FoundWork, reasons } from '../ranking';

interface DueFollowup {
  id: string;
  subject: string;
  description: string | null;
  priority: string;
  status: string;
  due_at: string;
  lead_id: string | null;
  customer_id: string | null;
  contact: string | null;
}

/** Whom the employee meant to get back to, up to a week ahead. A follow-up without a time is due when its day ends. */
export async function followups(db: Database, { id, company_id }: Employee): Promise<FoundWork[]> {
  // The date has no lower bound, so missed follow-ups stay listed until their status changes. Date
  // and time are read in the company's time zone, which makes `due_at` an exact moment.
  const due = await db.query<DueFollowup>(
    `select followup.id, followup.subject, followup.description, followup.priority, followup.status,
       (followup.scheduled_date + coalesce(followup.scheduled_time, '23:59'))
         at time zone internal.company_zone(followup.company_id) as due_at,
       followup.lead_id, followup.customer_id, coalesce(customer.name, lead.name) as contact
     from crm_followups followup
     left join crm_leads lead on lead.id = followup.lead_id
     left join customers customer on customer.id = followup.customer_id
     where followup.company_id = $2 and followup.created_by = $1 and followup.status = 'pending'
       and followup.scheduled_date <= current_date + 7`,
    [id, company_id],
  );
  // A customer goes before a lead, for the link as for the name; with neither, both link members
  // are null. High priority lifts the rank: due in 30 hours, it lands in "high" and not "medium".
  return due.map((followup) => ({
    source: 'followup',
    source_id: followup.id,
    title: followup.subject,
    why: reasons(followup.contact && `Get back to ${followup.contact}`, followup.description),
    due_at: followup.due_at,
    executable: true,
    status: followup.status,
    linked_entity_type: followup.customer_id ? 'customer' : followup.lead_id && 'lead',
    linked_entity_id: followup.customer_id ?? followup.lead_id,
    important: followup.priority === 'high',
  }));
}

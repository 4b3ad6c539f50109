/*
 * Lists an employee's open tasks as work for `rankWork`, each with the business record that it
 * concerns. One query joins the possible records and folds them into common columns, so the
 * mapping needs no case for each type of record.
 */
import type { Employee } from '../../identity/verify';
import type { Database } from '../../postgres/database';
import { type FoundWork, reasons } from '../ranking';

interface OpenTask {
  id: string;
  title: string;
  description: string | null;
  status: string;
  priority: string;
  due_date: string | null;
  /**
   * Already switched to the purchase order where the query finds one awaited, and `entity_id`
   * switches with it.
   */
  entity_type: string | null;
  entity_id: string | null;
  /**
   * Null where the employee set the task for themselves.
   */
  assigner: string | null;
  capability: string | null;
  /**
   * The number of the sales order, goods receipt or vendor bill; null for a task about anything
   * else.
   */
  reference: string | null;
  /**
   * Null for a goods receipt too, as only orders and bills supply an amount.
   */
  amount: number | null;
  counterparty: string | null;
}

/** What the employee has to do, with the order, receipt or bill that it is about. */
export async function tasks(db: Database, { id, company_id }: Employee): Promise<FoundWork[]> {
  // Each join also tests the entity type, so at most one of sale, receipt and bill matches and
  // `coalesce` has a single candidate. The joins on company keep out a record of another company.
  // A raised task stays hidden until its `starts_at`. Where a submitted receipt leads to its
  // order, the link changes but the reference is still the receipt's number.
  const open = await db.query<OpenTask>(
    `select task.id, task.title, task.description, task.status, task.priority, task.due_date,
       case when awaited.id is null then task.entity_type else 'purchase_order' end as entity_type,
       coalesce(awaited.id, task.entity_id) as entity_id,
       case when task.assigned_by <> task.assigned_to then assigner.name end as assigner,
       task.metadata ->> 'capability' as capability,
       coalesce(sale.order_number, receipt.grn_number, bill.bill_number) as reference,
       coalesce(sale.grand_total, bill.total_amount) as amount, coalesce(customer.name, supplier.name) as counterparty
     from tasks task
     left join internal.raised_tasks raised on raised.task_id = task.id
     left join users assigner on assigner.id = task.assigned_by
     left join sales_orders sale
       on task.entity_type = 'sales_order' and sale.id = task.entity_id and sale.company_id = task.company_id
     left join customers customer on customer.id = sale.customer_id
     left join goods_receipts receipt
       on task.entity_type = 'goods_receipt' and receipt.id = task.entity_id and receipt.company_id = task.company_id
     -- A submitted receipt can't be resumed: the rest of its goods is received against the order.
     left join purchase_orders awaited
       on awaited.id = receipt.purchase_order_id and receipt.status <> 'draft' and task.metadata ->> 'capability' = 'receive_goods'
     left join vendor_bills bill
       on task.entity_type = 'vendor_bill' and bill.id = task.entity_id and bill.company_id = task.company_id
     left join suppliers supplier on supplier.id = coalesce(receipt.supplier_id, bill.supplier_id)
     where task.company_id = $2 and task.assigned_to = $1 and not task.is_deleted and task.status not in ('done', 'cancelled')
       and (raised.starts_at is null or raised.starts_at <= now())`,
    [id, company_id],
  );
  // There is always a reason to show: the assigner, the description, or the fixed text when both
  // are missing. Without a reference `commercial` is null, and its currency is null throughout
  // because the query reads none.
  return open.map((task) => ({
    source: 'task',
    source_id: task.id,
    title: task.title,
    why: reasons(
      task.assigner ? `Given by ${task.assigner}` : !task.description && 'On your task list',
      task.description,
    ),
    due_at: task.due_date,
    executable: true,
    // A task that no evidence closes is ticked off in My Tasks.
    capability: task.capability ?? 'my_tasks',
    status: task.status,
    linked_entity_type: task.entity_type,
    linked_entity_id: task.entity_id,
    commercial: task.reference
      ? {
          reference: task.reference,
          counterparty: task.counterparty ?? undefined,
          amount: task.amount,
          currency: null,
        }
      : null,
    important: task.priority === 'high',
  }));
}

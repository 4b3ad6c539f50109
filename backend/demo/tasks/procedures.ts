/*
 * Fills the demo database with guided procedures and one unfinished run of them. The step helper
 * turns short entries into full steps, and PROCEDURES holds the texts once for both companies. The
 * seeding function copies them per company, then links them to roles, opens the guided mode to a
 * set of roles, and starts one round. The sops rows have to come first, because the role links and
 * the round are both selected from them.
 */
import type { SopStep } from '@/app/assistant/assistantRecords';
import type { Database } from '../../server/postgres/database';
import { moment } from '../days';
import { demoId } from '../ids';

/**
 * The kind follows from the evidence: only 'photo' gives a photo step, while 'value' and 'note'
 * stay checks. The rest is spread last, so its fields win over the defaults; { evidence: 'note',
 * required: false } gives a check that may be skipped.
 */
const step = (key: string, title: string, rest: Partial<SopStep> = {}): SopStep => ({
  key,
  title,
  kind: rest.evidence === 'photo' ? 'photo' : 'check',
  required: true,
  ...rest,
});

/**
 * Each entry is a sops row apart from role_names, which is stored in a table of its own. The
 * sop_key goes into the row's id and is what the role links are found by, so it must be unique
 * within this list.
 */
const PROCEDURES = [
  {
    sop_key: 'po_approval',
    title: 'Approving a purchase order',
    description: 'What to look at before the company commits to a supplier.',
    expected_minutes: 6,
    role_names: ['admin', 'sales_manager', 'accountant'],
    steps: [
      step('need', 'Check that the goods are needed', {
        help: 'Compare with the stock and the open customer orders.',
      }),
      step('price', 'Compare the price with the last order', {
        evidence: 'value',
        help: 'Enter the last price per piece.',
      }),
      step('offers', 'Look at other offers', { required: false }),
      step('reason', 'Note why you decide as you do', { evidence: 'note' }),
    ],
  },
  {
    sop_key: 'grn_receiving',
    title: 'Receiving a delivery',
    description: 'From the lorry to the shelf, so that nothing damaged or missing is paid for.',
    expected_minutes: 15,
    role_names: ['admin', 'warehouse', 'purchaser'],
    steps: [
      step('papers', 'Compare the delivery note with the order'),
      step('count', 'Count the packages', {
        evidence: 'value',
        help: 'Count them yourself, before the driver leaves.',
      }),
      step('photo', 'Photograph the load', { evidence: 'photo', help: 'Labels towards the camera.' }),
      step('damage', 'Describe any damage', { evidence: 'note', required: false }),
      step('store', 'Put the goods in their place'),
    ],
  },
  {
    sop_key: 'cellar_round',
    title: 'The weekly round of the cellar store',
    description: 'Damp spoils wood and upholstery before anybody sees it.',
    expected_minutes: 10,
    role_names: ['admin', 'warehouse'],
    steps: [
      step('exits', 'Check that aisles and exits are free'),
      step('humidity', 'Read the humidity', {
        evidence: 'value',
        help: 'In per cent, at the meter by the stairs.',
      }),
      step('wall', 'Photograph the outer wall', {
        evidence: 'photo',
        help: 'Behind the last rack, down to the floor.',
      }),
      step('findings', 'Note what needs repair', { evidence: 'note', required: false }),
      step('lock', 'Switch the light off and lock up'),
    ],
  },
];

/** The companies' guided procedures, and a round that the warehouse keeper has begun. */
export async function seedProcedures(db: Database) {
  // Two companies times three procedures make six rows. The id is built from company and key, so
  // that the round below can name its procedure without a lookup.
  await db.insert(
    'sops',
    ['oasis', 'meridian'].flatMap((company) =>
      PROCEDURES.map(({ role_names, ...procedure }) => ({
        ...procedure,
        id: demoId(`sop:${company}:${procedure.sop_key}`),
        company_id: demoId(`company:${company}`),
        status: 'published',
      })),
    ),
  );
  // The key is looked up without a company, so one statement links the procedure of both companies
  // to the same role names.
  for (const { sop_key, role_names } of PROCEDURES)
    await db.query('insert into assistant.sop_roles select id, $2 from sops where sop_key = $1', [
      sop_key,
      role_names,
    ]);
  // Roles are picked by name in whatever company they belong to, and have to exist by now; one
  // that is added later is not covered by this insert.
  await db.query(
    `insert into assistant.guided_roles select id from roles where name not in ('driver', 'accountant')`,
  );
  // The steps are copied into the execution, so the round carries its own list of them. Only
  // 'exits' has a state; the other four steps have none yet, which leaves the round open since
  // 16:40 of the day before. An id that matches no procedure would insert nothing and raise no
  // error.
  await db.query(
    `insert into assistant.sop_executions
       (company_id, sop_id, sop_key, subject_type, subject_id, assignee_id, steps_snapshot, step_states, started_at)
     select company_id, id, sop_key, 'place', 'cellar', $2, steps, $3, $4 from sops where id = $1`,
    [
      demoId('sop:oasis:cellar_round'),
      demoId('user:tariq'),
      { exits: { status: 'done', value: null, evidence_url: null } },
      moment(1, '16:40'),
    ],
  );
}

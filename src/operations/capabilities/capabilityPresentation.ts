import { supabase } from '@/app/backend/client';
import { failedTo } from '@/app/backend/failures';
import { type Fields, listOf, textOf } from '@/app/backend/looseValues';
import { withTimeout } from '@/app/backend/requests';

export interface EvidenceRequirement {
  /** "photo", "document", "note" or another kind. */
  kind: string;
  label: string;
  required: boolean;
}

/** How a company presents a kind of work. */
interface CapabilityPresentation {
  capability: string;
  label: string;
  icon: string | null;
  color: string | null;
  /** The screen that does the work. The company may name one that this app doesn't have. */
  screen_route: string | null;
  sop_binding: string | null;
  evidence_requirements: EvidenceRequirement[];
  entity_types: string[];
}

export const PRESENTATION_LIFE = 300_000;

const cache = new Map<string, { value: CapabilityPresentation | null; fetchedAt: number }>();

/** Only tests call it: the next question asks the backend again. */
export const clearCapabilityPresentationCache = () => cache.clear();

/**
 * How a company presents a capability, such as "receive_goods"; null when it has declared nothing for it. Answers are cached
 * for five minutes, failures never.
 */
export async function getCapabilityPresentation(
  companyId: string,
  capability: string,
): Promise<CapabilityPresentation | null> {
  if (!companyId) throw new Error('No company selected — cannot resolve capability presentation');
  if (!capability) throw new Error('No capability named');
  const key = `${companyId}:${capability}`;
  const kept = cache.get(key);
  if (kept && Date.now() - kept.fetchedAt < PRESENTATION_LIFE) return kept.value;

  const { data, error } = await withTimeout(
    supabase.rpc('get_capability_presentation', { p_company_id: companyId, p_capability: capability }),
    15_000,
    'Capability presentation',
  );
  if (error) throw failedTo('resolve capability presentation', error);
  const value = isEmpty(data) ? null : toPresentation(data);
  cache.set(key, { value, fetchedAt: Date.now() });
  return value;
}

/** A procedure that returns a record answers one of nulls where it finds none. */
const isEmpty = (answer: unknown) =>
  answer == null ||
  answer === '' ||
  (typeof answer === 'object' && Object.values(answer).every((value) => value == null));

function toPresentation(answer: Record<string, unknown>): CapabilityPresentation {
  // An unreadable answer is an error. Taken for "not declared", the work would need no evidence.
  if (!answer.capability)
    throw failedTo('resolve capability presentation', textOf(answer.error) ?? 'unexpected answer');
  const capability = String(answer.capability);
  return {
    capability,
    label: textOf(answer.label) ?? capability,
    icon: textOf(answer.icon),
    color: textOf(answer.color),
    screen_route: textOf(answer.screen_route),
    sop_binding: textOf(answer.sop_binding),
    evidence_requirements: listOf<Fields | null>(answer.evidence_requirements).map((entry) => {
      const kind = String(entry?.kind ?? '');
      return { kind, label: textOf(entry?.label) ?? kind, required: entry?.required === true };
    }),
    entity_types: listOf(answer.entity_types).map(String),
  };
}

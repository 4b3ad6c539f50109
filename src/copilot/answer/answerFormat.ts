/** A finished answer, as the gateway sends it. Figures, amounts and dates arrive as ready texts. */
export interface CopilotAnswer {
  narrative?: string;
  structured?: AnswerStructure;
  suggestedFollowUps?: string[];
  agentTitle?: string;
}

/** The blocks come from outside and may have any shape: `readBlock` makes an `AnswerBlock` of each. */
export interface AnswerStructure {
  headline?: string;
  blocks: unknown[];
}

export interface Metric {
  label: string;
  value: string;
  delta?: { direction: string; good: boolean; value: string };
  source: string;
  claimId?: string;
}

export type AnswerBlock =
  | { type: 'metrics'; items: Metric[] }
  | {
      type: 'table';
      title?: string;
      columns: { key: string; label: string; align?: string }[];
      rows: Record<string, string>[];
      /** For each row "green", "blue", "amber" or "red". */
      signals?: string[];
      source: string;
      truncated?: { shown: number | string; total: number | string };
    }
  | { type: 'limits'; kind: string; message: string; alternative?: string }
  | { type: 'assumptions'; items: { label: string; value: string; source: string }[] }
  | { type: 'actions'; items: { label: string; prompt?: string; deepLink?: string }[] }
  | { type: 'investigation'; title: string; status?: string; openedBy: string; assignedTo?: string };

export type Block<Type extends AnswerBlock['type']> = Extract<AnswerBlock, { type: Type }>;

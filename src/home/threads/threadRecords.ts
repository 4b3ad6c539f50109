/** How the assistant service tells the life of records. Any number may come as text, and any member may be missing. */
type Text = string | null;

export interface JourneyStage {
  key: string;
  label: string;
  /** "done", "partial", or anything else for a step still ahead. */
  state: string;
  date?: Text;
  count?: number | Text;
}

/** One journey of a thread: it follows one kind of record. */
export interface JourneySection {
  subject_type: string;
  label: string;
  state?: Text;
  headline?: Text;
  stages?: JourneyStage[];
  open_count?: unknown;
  doc_count?: unknown;
  docs_label?: Text;
}

export interface ThreadActivity {
  doc_kind?: Text;
  doc_number?: Text;
  state?: Text;
  amount?: unknown;
  currency?: Text;
  at: string;
}

export interface JourneyThread {
  anchor_type: string;
  anchor_label?: Text;
  title: string;
  narrative?: Text;
  /** Only a whole domain's thread has one. */
  overview?: object;
  sections: JourneySection[];
  primary_section?: Text;
  /** May exceed the sections listed. */
  section_count?: unknown;
  activity?: ThreadActivity[];
  next_action?: { label: string } | null;
  last_at?: Text;
}

export interface ThreadStoryPage {
  ok?: boolean;
  error?: string;
  title?: Text;
  subtitle?: Text;
  total?: unknown;
  stories?: unknown;
  overview?: unknown;
  chapters?: unknown;
}

export interface StoryFact {
  label?: Text;
  amount?: unknown;
  currency?: Text;
  date?: Text;
  value?: Text;
}

export interface StoryLine {
  sku?: Text;
  description?: Text;
  unit?: Text;
  image_url?: Text;
  quantity?: unknown;
  received_quantity?: unknown;
  line_total?: unknown;
}

interface StorySection {
  title?: Text;
  rows: { label?: Text; at?: Text; value?: Text; amount?: unknown; currency?: Text }[];
}

export type StoryParty = Partial<
  Record<'name' | 'code' | 'city' | 'country' | 'contact_person' | 'phone' | 'email', Text>
>;

/** One record of a deck. */
export interface JourneyStory {
  subject_type: string;
  subject_id: string;
  doc_kind?: Text;
  number?: Text;
  state?: Text;
  chapter_label?: Text;
  facts: StoryFact[];
  stages: JourneyStage[];
  /** May be fewer than `items_count`. */
  items: StoryLine[];
  items_count?: unknown;
  sections: StorySection[];
  timeline: { label: string; at?: Text; actor?: Text }[];
  party?: StoryParty | null;
  notes?: Text;
  owner_name?: Text;
  social?: {
    i_appreciated?: boolean;
    comments_allowed?: boolean;
    appreciate_count?: unknown;
    comment_count?: unknown;
    follower_count?: unknown;
    follower_names: string[];
  } | null;
}

export interface DomainOverview {
  domain: string;
  window_from: Text;
  window_to: Text;
  figures: { label: string; currency: string; amount: number; journeys: string[] }[];
  counts: { label: string; value: number }[];
  chapters: number;
  overdue: number;
  due_soon: number;
}

export interface StoryChapter {
  subject_type: string;
  label: string;
  docs_label: Text;
  n: number;
  /** Where in the deck its first story is. */
  offset: number;
}

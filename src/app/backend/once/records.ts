export interface Changed<Row> {
  before: Row;
  after: Row;
}

export interface LandedChange<Row> {
  id: string;
  /** Null when the change made the row. */
  before: Row | null;
  after: Row;
}

interface Answer<T> {
  data: T | null;
  error: unknown;
}

/** The rows of an answer; the backend's error is thrown as it came. */
export async function rowsOf<Row>(request: PromiseLike<Answer<Row[]>>): Promise<Row[]> {
  const { data, error } = await request;
  if (error) throw error;
  return data ?? [];
}

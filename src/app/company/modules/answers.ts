import { dataOf, type Query } from '@/app/backend/requests';

/** The rows of an answer; none where a gateway answers nothing. */
export const rowsOf = async <Row>(query: Query): Promise<Row[]> => (await dataOf<Row[] | null>(query)) ?? [];

/*
 * Turns a caller's page reader and row transform into one paged list of items. The list's
 * question, page size and reading go to usePagedList, and the same list is then handed to
 * useRefreshOnReturn.
 */
import { type PageResult, readPages } from '@/ui/list/readPages';
import { usePagedList, useRefreshOnReturn } from '@/ui/list/usePagedList';
import type { Read } from '@/ui/read/useRead';
import type { ListedTransaction } from './transactionRows';

interface TransactionPages<Item> {
  question: readonly unknown[];
  pageSize: number;
  fetchPage: (page: number) => Promise<PageResult<ListedTransaction>>;
  transform: (row: ListedTransaction) => Item;
  /**
   * Only refresh is asked for, so figures of any shape can be passed.
   */
  stats: Pick<Read<unknown>, 'refresh'>;
}

/** The rows of a finance list, read again with its figures and after every posting. */
export function useTransactionPages<Item extends { id: string }>({
  question,
  pageSize,
  fetchPage,
  transform,
  stats,
}: TransactionPages<Item>) {
  const list = usePagedList<Item>({
    question,
    pageSize,
    follows: ['finance'],
    beside: stats,
    // The transform runs after readPages, so fetchPage deals in stored rows and the list in items.
    load: async (page) => (await readPages(page, pageSize, fetchPage)).map(transform),
  });
  useRefreshOnReturn(list);
  return list;
}

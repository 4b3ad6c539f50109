import { useCallback, useEffect, useRef, useState } from 'react';
import { deviceToday } from '@/app/company/tenantClock';
import { useLeaveOnFailure } from '@/app/navigation/useLeaveOnFailure';
import { useAuth } from '@/app/signin/useAuth';
import type { ProductOption, QuoteLine } from '@/quotes/quoteRecords';
import { useNumberFields } from '@/ui/fields/useNumberFields';
import { useRead } from '@/ui/read/useRead';
import { linesOfQuote } from '../rules/lineArithmetic';
import { fetchProductsByIds, fetchQuoteDiscountPolicy } from '../service/quotePickers';
import { fetchQuoteById } from '../service/quoteReads';
import type { OpenField } from './LineNumberField';
import { draftLine, draftOf, emptyDraft, type QuoteDraft } from './quoteDraft';

type Products = ReadonlyMap<string, ProductOption>;

const withAll = (known: Products, products: ProductOption[]): Products =>
  new Map([...known, ...products.map((product) => [product.id, product] as const)]);

/** Reads the discount limits and, to edit it, the quote with the products of its lines. */
async function readForm(companyId?: string, roleId?: string, quoteId?: string) {
  if (!companyId) throw new Error('Company context not found');
  const [policy, quote] = await Promise.all([
    fetchQuoteDiscountPolicy(companyId, roleId),
    quoteId ? fetchQuoteById(quoteId, companyId) : null,
  ]);
  if (quoteId && !quote) throw new Error('Quote not found');
  const ids = (quote ? linesOfQuote(quote) : []).flatMap(({ product_id }) =>
    product_id ? [product_id] : [],
  );
  return { policy, quote, products: await fetchProductsByIds(companyId, [...new Set(ids)]) };
}

/** The state of the quote form: its contents, and the discount limits and products that they are checked against. */
export function useQuoteForm(quoteId?: string) {
  const { user, companyId } = useAuth();
  const [draft, setDraft] = useState<QuoteDraft>(() => emptyDraft(deviceToday()));
  /** The answer from which the draft was filled. */
  const [begun, setBegun] = useState<Awaited<ReturnType<typeof readForm>>>();
  const [products, setProducts] = useState<Products>(new Map());
  // A ref, since a save first puts the field that is being edited into the draft and needs the result at once, before the next render.
  const latest = useRef(draft);
  const openField: OpenField = useRef(null);
  const numbers = useNumberFields();

  const change = useCallback((edit: (draft: QuoteDraft) => QuoteDraft) => {
    latest.current = edit(latest.current);
    setDraft(latest.current);
  }, []);

  const roleId = user?.role_id;
  const read = useRead({
    question: ['quote', companyId, quoteId, 'form', roleId],
    read: () => readForm(companyId, roleId, quoteId),
    fresh: true,
  });
  useLeaveOnFailure(read, 'Failed to load data');
  const { data } = read;
  useEffect(() => {
    if (!data) return;
    change(() => (data.quote ? draftOf(data.quote, deviceToday()) : emptyDraft(deviceToday())));
    setProducts(withAll(new Map(), data.products));
    setBegun(data);
  }, [data, change]);
  const loaded = data && data === begun ? data : null;

  const changeLines = useCallback(
    (edit: (lines: QuoteDraft['lines']) => QuoteDraft['lines']) =>
      change((before) => ({ ...before, touched: true, lines: edit(before.lines) })),
    [change],
  );

  return {
    draft,
    loaded,
    products,
    openField,
    numbers,
    change,
    addLine: useCallback(
      (line: QuoteLine) => changeLines((lines) => [...lines, draftLine(line)]),
      [changeLines],
    ),
    changeLine: useCallback(
      (key: string, edit: (line: QuoteLine) => QuoteLine) =>
        changeLines((lines) => lines.map((row) => (row.key === key ? { key, line: edit(row.line) } : row))),
      [changeLines],
    ),
    removeLine: useCallback(
      (key: string) => changeLines((lines) => lines.filter((row) => row.key !== key)),
      [changeLines],
    ),
    rememberProducts: useCallback(
      (found: ProductOption[]) => setProducts((known) => withAll(known, found)),
      [],
    ),
    /** Puts the field that is still being edited into the draft, and answers the draft. */
    takeDraft: useCallback(() => {
      openField.current?.();
      return latest.current;
    }, []),
  };
}

export type QuoteForm = ReturnType<typeof useQuoteForm>;

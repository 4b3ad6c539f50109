/*
 * Works out how the widget tiles share rows of 12 columns, and which height, font size and width
 * follow from a span. Each tile first gets the span its kind asks for, cut to what its row has
 * left, and afterwards the rows are filled up.
 */
import { sumBy } from '@/ui/amounts/sums';
import { type BusinessWidget, hasSeries, hasTarget } from './widgetFigures';

const ROW_UNITS = 12;
const SMALLEST = 4;

function desiredSpan(widget: BusinessWidget): number {
  // The state is tested first, so a blocked trend takes a small tile and not a whole row.
  if (widget.state !== 'ok') return 4;
  if (widget.primitive === 'ranked_list' || widget.primitive === 'trend' || hasSeries(widget)) return 12;
  if (hasTarget(widget)) return 8;
  return widget.unit === 'currency' ? 6 : 4;
}

const stepUp = (span: number) => (span < 8 ? span + 2 : 12);
const unitsOf = (row: number[]) => sumBy(row, Number);

/** Widens the row's largest tile until the row is full. */
function growToFill(row: number[]): number[] {
  const largest = row.indexOf(Math.max(...row));
  // The first of equally large tiles takes all that is missing: [4, 4] becomes [8, 4].
  return row.map((span, at) => (at === largest ? span + ROW_UNITS - unitsOf(row) : span));
}

/**
 * Splits the tiles into rows of 12 columns, in their order, and answers the width of each. The first tile is wider than its
 * kind asks for.
 */
export function planSpans(widgets: BusinessWidget[]): number[][] {
  const rows: number[][] = [];
  for (const [at, widget] of widgets.entries()) {
    let row = rows.at(-1);
    if (!row || ROW_UNITS - unitsOf(row) < SMALLEST) {
      row = [];
      rows.push(row);
    }
    const asked = at === 0 ? stepUp(desiredSpan(widget)) : desiredSpan(widget);
    // A tile is cut to the space left and does not move to a new row: a currency figure followed
    // by a trend gives 8, and then 12 cut to 4.
    row.push(Math.min(asked, ROW_UNITS - unitsOf(row)));
  }
  const plan = rows.map(growToFill);
  // Two equal halves become uneven only when they are the whole plan; beside other rows 6,6 stays.
  return plan.length === 1 && plan[0]?.join() === '6,6' ? [[8, 4]] : plan;
}

const SIZES = [
  { span: 12, height: 130, font: 30 },
  { span: 8, height: 118, font: 26 },
  { span: 6, height: 112, font: 23 },
];
const sizeOf = (span: number) => SIZES.find((size) => span >= size.span) ?? { height: 92, font: 19 };

export const rowHeight = (row: number[], hasBars: boolean) =>
  hasBars ? 158 : sizeOf(Math.max(...row)).height;

export const valueFontSize = (span: number) => sizeOf(span).font;

/**
 * The gaps come off before the width is shared: for [8, 4] in 340 with a gap of 10 the tiles are
 * 220 and 110 wide.
 */
export const tileWidth = (span: number, row: number[], width: number, gap: number) =>
  ((width - gap * (row.length - 1)) * span) / ROW_UNITS;

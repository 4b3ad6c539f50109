import type { BlockedExplanation } from './blockedExplanations';

/** The quote's state does not allow the change; nothing was written. */
export class QuoteChangeRefused extends Error {
  readonly explanation: BlockedExplanation;

  constructor(explanation: BlockedExplanation) {
    super(`${explanation.title}. ${explanation.because}`);
    this.name = 'QuoteChangeRefused';
    this.explanation = explanation;
  }
}

/** The backend did not convert the quote; `code` is its reason in one word. */
export class QuoteConversionRefused extends Error {
  readonly code: string;
  readonly explanation: BlockedExplanation;

  constructor(code: string, explanation: BlockedExplanation) {
    super(code);
    this.name = 'QuoteConversionRefused';
    this.code = code;
    this.explanation = explanation;
  }
}

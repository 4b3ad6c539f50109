/**
 * Texts of one sale, shared so that typed and expected wording agree.
 */
export const CUSTOMER = 'Salma Walker';
export const CHAIR = 'Fjord Dining Chair';
export const BED = 'Bedroom - Sand';
export const SUPPLIER = 'Aaltra Beds';
export const GATE_CODE = 'Gate code 4711';

import { type AddressSelection, isOtherHouse } from '@/customers/address/addressParts';
import type { QuoteDelivery } from '@/quotes/quoteRecords';

/** How the goods reach the customer. Texts are empty while nothing is given. */
export interface CheckoutDelivery {
  type: 'delivery' | 'pickup';
  /** The address is the one in the customer's record. */
  useCustomerAddress: boolean;
  address: string;
  floor: string;
  buildingName: string;
  flatNo: string;
  landmark: string;
  area: string;
  city: string;
  pincode: string;
  /** The place from the look-up, as long as the address is there. */
  picked: AddressSelection | null;
  /** "YYYY-MM-DD" */
  expectedDate: string;
  notes: string;
  /** The contact number is the customer's phone. */
  useCustomerMobile: boolean;
  deliveryMobile: string;
}

/** The columns of a customer that the delivery is filled in from. */
export interface DeliveryCustomer {
  phone: string | null;
  address: string | null;
  address_line2: string | null;
  floor: string | null;
  city: string | null;
  postal_code: string | null;
  formatted_address: string | null;
}

export const NO_DELIVERY: CheckoutDelivery = {
  type: 'delivery',
  useCustomerAddress: true,
  address: '',
  floor: '',
  buildingName: '',
  flatNo: '',
  landmark: '',
  area: '',
  city: '',
  pincode: '',
  picked: null,
  expectedDate: '',
  notes: '',
  useCustomerMobile: true,
  deliveryMobile: '',
};

/** Building, flat and landmark are left out: neither the customer's record nor the look-up has them, so they stay as typed. */
const NO_ADDRESS = {
  address: '',
  floor: '',
  area: '',
  city: '',
  pincode: '',
  picked: null,
} satisfies Partial<CheckoutDelivery>;

/**
 * The customer's address in one text. The street comes first where the formatted address lacks it: a flat may have been typed there after
 * the look-up.
 */
export function addressOf(customer: DeliveryCustomer | null): string {
  const street = customer?.address ?? '';
  const formatted = customer?.formatted_address ?? '';
  return formatted.includes(street) ? formatted : [street, formatted].filter(Boolean).join(', ');
}

/** Fills in the customer's address, or empties the fields. A picked address goes in both cases. */
export const withCustomerAddress = (
  delivery: CheckoutDelivery,
  customer: DeliveryCustomer,
  use: boolean,
): CheckoutDelivery => ({
  ...delivery,
  ...NO_ADDRESS,
  useCustomerAddress: use,
  ...(use && {
    address: addressOf(customer),
    floor: customer.floor ?? '',
    area: customer.address_line2 ?? '',
    city: customer.city ?? '',
    pincode: customer.postal_code ?? '',
  }),
});

export const withCustomerPhone = (
  delivery: CheckoutDelivery,
  customer: DeliveryCustomer,
  use: boolean,
): CheckoutDelivery => ({
  ...delivery,
  useCustomerMobile: use,
  deliveryMobile: use ? (customer.phone ?? '') : '',
});

/** Fills in the customer's address and phone once they are read. What was typed before stays. */
export function prefilled(typed: CheckoutDelivery, customer: DeliveryCustomer): CheckoutDelivery {
  const known = addressOf(customer) ? withCustomerAddress(typed, customer, true) : typed;
  const delivery = typed.address
    ? { ...typed, useCustomerAddress: false }
    : {
        ...known,
        floor: typed.floor || known.floor,
        area: typed.area || known.area,
        city: typed.city || known.city,
        pincode: typed.pincode || known.pincode,
      };
  return typed.deliveryMobile
    ? { ...delivery, useCustomerMobile: false }
    : withCustomerPhone(delivery, customer, !!customer.phone);
}

/** Fills in an address that was picked in the look-up. Fields for which it has nothing keep their text. */
export const withPickedAddress = (delivery: CheckoutDelivery, pick: AddressSelection): CheckoutDelivery => ({
  ...delivery,
  address: pick.formattedAddress || pick.address,
  floor: pick.address ? delivery.floor : '',
  area: pick.area || delivery.area,
  city: pick.city || delivery.city,
  pincode: pick.postalCode || delivery.pincode,
  picked: pick,
});

/**
 * Takes the address as it was typed. A flat in front of the picked street is at the same place; another street empties what the picked one
 * had filled in, but not what was typed.
 */
export function withTypedAddress(delivery: CheckoutDelivery, address: string): CheckoutDelivery {
  const { area, city, pincode, picked } = delivery;
  if (picked?.address && address.includes(picked.address)) return { ...delivery, address };
  return {
    ...delivery,
    address,
    picked: null,
    area: area === picked?.area ? '' : area,
    city: city === picked?.city ? '' : city,
    pincode: pincode === picked?.postalCode ? '' : pincode,
  };
}

/** For another customer only what belongs to the sale stays: the way, the date and the instructions. */
export const forAnotherCustomer = ({ type, expectedDate, notes }: CheckoutDelivery): CheckoutDelivery => ({
  ...NO_DELIVERY,
  type,
  expectedDate,
  notes,
});

/** The quote's columns. For a pickup they hold only the date and the instructions. */
export function deliveryColumns(delivery: CheckoutDelivery): QuoteDelivery {
  const { type, expectedDate, notes, ...place } = delivery;
  const given = type === 'delivery' ? place : NO_DELIVERY;
  // Decided here and not at each key: a flat that is being typed in front may touch the street for a moment.
  const point = given.picked && !isOtherHouse(given.address, given.picked.address) ? given.picked : null;
  return {
    delivery_type: type,
    expected_delivery_date: expectedDate || null,
    delivery_notes: notes || null,
    delivery_address: given.address || null,
    delivery_floor: given.floor || null,
    delivery_mobile: given.deliveryMobile || null,
    delivery_building_name: given.buildingName || null,
    delivery_flat_no: given.flatNo || null,
    delivery_landmark: given.landmark || null,
    delivery_area: given.area || null,
    delivery_city: given.city || null,
    delivery_pincode: given.pincode || null,
    delivery_latitude: point?.latitude || null,
    delivery_longitude: point?.longitude || null,
  };
}

import type { AddressSelection } from '@/customers/address/addressParts';
import type { QuoteCreateInput } from '@/quotes/quoteRecords';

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
  latitude: number | null;
  longitude: number | null;
  /** "YYYY-MM-DD" */
  expectedDate: string;
  notes: string;
  /** The contact number is the customer's phone. */
  useCustomerMobile: boolean;
  deliveryMobile: string;
}

/** What a delivery can take over from the customer's record. */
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
  latitude: null,
  longitude: null,
  expectedDate: '',
  notes: '',
  useCustomerMobile: true,
  deliveryMobile: '',
};

const NO_ADDRESS = {
  address: '',
  floor: '',
  area: '',
  city: '',
  pincode: '',
  latitude: null,
  longitude: null,
} satisfies Partial<CheckoutDelivery>;

export const addressOf = (customer: DeliveryCustomer | null) =>
  customer?.formatted_address || customer?.address || '';

/** The customer's address, or none: a point that was picked belongs to neither. */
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

/** Takes over what the customer's record knows; what was typed before it arrived stays. */
export function prefilled(typed: CheckoutDelivery, customer: DeliveryCustomer): CheckoutDelivery {
  const known = addressOf(customer) ? withCustomerAddress(typed, customer, true) : typed;
  const delivery = {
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

/** An address picked in the look-up. Parts that the pick lacks keep what they had. */
export const withPickedAddress = (delivery: CheckoutDelivery, pick: AddressSelection): CheckoutDelivery => ({
  ...delivery,
  address: pick.formattedAddress || pick.address,
  floor: pick.address ? delivery.floor : '',
  area: pick.area || delivery.area,
  city: pick.city || delivery.city,
  pincode: pick.postalCode || delivery.pincode,
  latitude: pick.latitude,
  longitude: pick.longitude,
});

/** The look-up's text was changed or cleared: what an earlier pick has brought no longer holds. The floor was typed. */
export const withoutPickedAddress = (delivery: CheckoutDelivery): CheckoutDelivery =>
  delivery.latitude === null
    ? { ...delivery, address: '' }
    : { ...delivery, ...NO_ADDRESS, floor: delivery.floor };

type DeliveryColumns = Pick<QuoteCreateInput, Extract<keyof QuoteCreateInput, `${string}delivery${string}`>>;

/** The quote's columns. The wished date and the instructions go out for a pickup too. */
export function deliveryColumns(delivery: CheckoutDelivery): DeliveryColumns {
  const { type, expectedDate, notes, ...place } = delivery;
  const given = type === 'delivery' ? place : NO_DELIVERY;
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
    delivery_latitude: given.latitude || null,
    delivery_longitude: given.longitude || null,
  };
}

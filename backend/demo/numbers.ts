/** Takes $2 numbers of the company $1 at once; they follow `taken.before`. One by one they would cost more than the rows. */
export const takenNumbers = (
  sequence: 'customer' | 'delivery_note' | 'quote' | 'sales_order' | 'sales_session',
) => `taken as (
     update number_sequences set current_number = current_number + $2::int
     where company_id = $1 and sequence_type = '${sequence}'
     returning current_number - $2::int as before
   )`;

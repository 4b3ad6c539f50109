/*
 * Keeps the suppliers of each demo company as a text table and turns it into supplier objects and
 * database rows. suppliersOf parses the table afresh on each call and derives ids, codes, mail
 * addresses and phone numbers from the place of the line and the brand. seedSuppliers writes the
 * groups and then the suppliers that belong to them. Because ids follow the place in the table, a
 * new supplier belongs at the end, where it leaves the existing ids alone.
 */
import type { Database } from '../../server/postgres/database';
import type { CompanyName } from '../company/companies';
import { demoId } from '../ids';

/** In the order of their ids. The first of each company is its own workshop. */
const SUPPLIERS: Record<CompanyName, string> = {
  oasis: `
    Oasis Living Workshop      | Oasis Made    | Sofas, Bedroom, Dining           | Joseph Mathew  | Dubai, UAE          | 21 days | 5
    Al Reef Upholstery         | Al Reef       | Sofas, Armchairs                 | Hassan Tariq   | Sharjah, UAE        | 14 days | 4
    Gulf Joinery & Interiors   | Gulf Joinery  | Bedroom, Home Office, Living Room | Anwar Siddiq  | Ajman, UAE          | 18 days | 3
    Divani Bellora             | Bellora       | Sofas, Armchairs                 | Chiara Rinaldi | Udine, Italy        | 56 days | 5
    Nordlys Møbler             | Nordlys       | Dining, Living Room, Bedroom     | Mikkel Holm    | Aarhus, Denmark     | 49 days | 4
    Carpintaria Lusa           | Lusa          | Dining, Bedroom                  | Inês Carvalho  | Porto, Portugal     | 45 days | 4
    Jepara Teak Works          | Jepara        | Outdoor, Dining                  | Budi Santoso   | Jepara, Indonesia   | 60 days | 4
    Saigon Outdoor Living      | Lantana       | Outdoor                          | Linh Tran      | Da Nang, Vietnam    | 52 days | 4
    Lumen & Brass Lighting     | Lumen & Brass | Lighting                         | Klara Novak    | Liberec, Czechia    | 35 days | 5
    Noor Lighting Trading      | Noor          | Lighting, Accessories            | Samira Noor    | Dubai, UAE          | 5 days  | 3
    Bhadohi Carpet House       | Bhadohi       | Rugs                             | Rakesh Ansari  | Bhadohi, India      | 40 days | 5
    Anatolia Rugs              | Anatolia      | Rugs, Accessories                | Elif Demir     | Konya, Türkiye      | 30 days | 4
    Kiln & Clay Studio         | Kiln & Clay   | Accessories                      | Rosa Ferreira  | Alcobaça, Portugal  | 28 days |
    Deskline Systems           | Deskline      | Home Office                      | Kevin Zhou     | Foshan, China       | 38 days | 4
    Dreamwell Mattress Factory | Dreamwell     | Bedroom                          | Faisal Karim   | Dubai, UAE          | 7 days  | 4
    Marmo del Golfo            | Marmo         | Living Room, Dining              | Pietro Galli   | Ras Al Khaimah, UAE | 16 days | 4
    Sunrise Home Imports       | Sunrise       |                                  | Alvin Lau      | Shenzhen, China     | 45 days | 2 | inactive
    Quick Ship Furnishings     | Quick Ship    |                                  | Sales desk     | Guangzhou, China    | 60 days | 1 | blacklisted`,
  meridian: `
    Meridian Workshop          | Meridian Made | Sofas, Armchairs, Bedroom        | Ravi Acharya   | Bengaluru, India    | 20 days | 5
    Channapatna Woodcraft      | Channa        | Dining, Living Room, Home Office | Manjula Gowda  | Channapatna, India  | 25 days | 4
    Jodhpur Furniture Exports  | Marwar        | Outdoor, Dining, Living Room     | Vikram Rathore | Jodhpur, India      | 30 days | 4
    Moradabad Brass Works      | Pital         | Lighting, Accessories            | Salim Ansari   | Moradabad, India    | 21 days | 4
    Bhadohi Carpet House       | Bhadohi       | Rugs                             | Rakesh Ansari  | Bhadohi, India      | 14 days | 5`,
};

/**
 * The country that counts as local for each company. It must be spelled as in the place column,
 * since groupId compares the two texts.
 */
const HOME = { oasis: 'UAE', meridian: 'India' };
/**
 * Countries that are not listed here, such as China or Vietnam, are paid in USD.
 */
const CURRENCIES: Record<string, string> = {
  UAE: 'AED',
  India: 'INR',
  Italy: 'EUR',
  Denmark: 'EUR',
  Portugal: 'EUR',
  Czechia: 'EUR',
};

/** The company's suppliers with the name on their goods and the categories that they supply. */
export function suppliersOf(company: CompanyName) {
  // The trim removes the line break at the start of the text. Without it, an empty line would
  // become the first supplier and every id would move by one.
  return SUPPLIERS[company]
    .trim()
    .split('\n')
    .map((line, index) => {
      // Cells go by position, so an empty cell still needs its bars. Only the status may be left
      // off, and it then counts as active. An empty rating reads as 0 and becomes null, which
      // means not rated. The lead time takes the number in front, so "21 days" gives 21.
      const [name, brand, supplies, contact, place, lead, rating, status] = line
        .split('|')
        .map((cell) => cell.trim());
      // The place must be a city and a country with a comma and one space between them. Without
      // that separator the country stays empty, and the supplier lands among the imports.
      const [city = '', country = ''] = (place ?? '').split(', ');
      // Splits accented letters into a plain letter and a mark, and then drops all but the plain
      // letters. "Lumen & Brass" becomes LumenBrass, which can stand in both a code and a mail
      // domain.
      const short = (brand ?? '').normalize('NFD').replace(/[^A-Za-z]/g, '');
      // The code takes up to seven letters of the brand and a number that rises by 7. The first
      // oasis supplier gets MFG-OASISMA-101, and Lumen & Brass at index 8 gets VND-LUMENBR-157.
      // Index 0 alone has the MFG prefix. The same demo id scheme has to be used wherever a
      // supplier is referred to by its number.
      return {
        id: demoId(`${company === 'oasis' ? '' : `${company}:`}supplier:${index + 1}`),
        name: name ?? '',
        brand: brand ?? '',
        supplies: supplies?.split(', ') ?? [],
        code: `${index ? 'VND' : 'MFG'}-${short.slice(0, 7).toUpperCase()}-${101 + index * 7}`,
        contact,
        email: `orders@${short.toLowerCase()}.example`,
        phone: company === 'oasis' ? `+971 6 555 0${200 + index}` : `+91 80 5550 0${200 + index}`,
        city,
        country,
        leadDays: Number.parseInt(lead ?? '', 10),
        rating: Number(rating) || null,
        status: status ?? 'active',
      };
    });
}

export async function seedSuppliers(db: Database) {
  for (const company of ['oasis', 'meridian'] as const) {
    const company_id = demoId(`company:${company}`);
    // Any country but the home country leads to the imports group. That is why the made-up
    // "elsewhere" below gives the id of that group.
    const groupId = (country: string) =>
      demoId(`supplier group:${company}:${country === HOME[company] ? 'local' : 'imports'}`);
    // The groups go in first because each supplier row names one. All suppliers of meridian are in
    // India, so its imports group stays without members.
    await db.insert('supplier_groups', [
      { id: groupId(HOME[company]), company_id, code: 'LOCAL', name: 'Local workshops' },
      { id: groupId('elsewhere'), company_id, code: 'IMPORT', name: 'Imports' },
    ]);
    // The company's own workshop at index 0 is an internal manufacturer without payment days,
    // while the others are external vendors with 30. Both inactive and blacklisted suppliers get
    // is_active false, and only the status tells them apart.
    await db.insert(
      'suppliers',
      suppliersOf(company).map((supplier, index) => ({
        id: supplier.id,
        company_id,
        code: supplier.code,
        name: supplier.name,
        supplier_type: index ? 'external_vendor' : 'internal_manufacturing',
        supplier_group_id: groupId(supplier.country),
        contact_person: supplier.contact,
        email: supplier.email,
        phone: supplier.phone,
        city: supplier.city,
        country: supplier.country,
        currency: CURRENCIES[supplier.country] ?? 'USD',
        payment_terms_days: index ? 30 : 0,
        lead_time_days: supplier.leadDays,
        rating: supplier.rating,
        status: supplier.status,
        is_active: supplier.status === 'active',
        created_by: demoId(company === 'oasis' ? 'user:layla' : 'user:arjun'),
      })),
    );
  }
}

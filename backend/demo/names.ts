/** Given and family names that go together. */
export const UAE_NAMES = [
  {
    given: words(
      'Ahmed Mohammed Khalifa Hamdan Rashid Saif Majid Fatima Mariam Shamma Latifa Noura Alia Hessa Maitha',
    ),
    family: [
      'Al Mansoori',
      'Al Falasi',
      'Al Ketbi',
      'Al Marri',
      'Al Shamsi',
      'Al Zaabi',
      'Al Nuaimi',
      'Al Ameri',
    ],
  },
  {
    given: words('Rami Karim Ziad Tarek Hisham Youssef Lina Rania Dalia Maya Yasmine Nour Salma Hala'),
    family: words('Haddad Khoury Nassar Saab Fayed Mansour Zaki Sabbagh Darwish Hariri Shaheen'),
  },
  {
    given: words(
      'Rahul Vikram Anil Sanjay Karthik Nikhil Anita Deepa Kavita Meera Pooja Shreya Imran Faisal Ayesha Zara',
    ),
    family: words('Menon Iyer Kapoor Bhatia Reddy Joshi Thomas Varghese Qureshi Malik Chaudhry Baig'),
  },
  {
    given: words(
      'James Oliver Thomas Daniel Lucas Emma Charlotte Sophie Hannah Claire Elena Marco Anna Pierre Ingrid',
    ),
    family: words(
      'Whitfield Carter Bennett Hughes Moreau Rossi Keller Novak Lindqvist Fraser Petrova Jansen',
    ),
  },
  {
    given: words('Joy Maricel Angelo Rowena Paolo Grace Wei Mei Jun Sofia'),
    family: words('Santos Reyes Cruz Villanueva Lim Tan Chen Ocampo'),
  },
];

/**
 * The groups have the same shape as in `UAE_NAMES`, so a caller can take either list. The leads
 * draw a group first and then both names from it, which is what keeps given and family names
 * fitting together; a name put in the wrong group breaks that. The two groups allow 15 × 12 + 8 ×
 * 6 = 228 full names, so two people can still get the same one, and a full name must not serve as
 * a key.
 */
export const INDIAN_NAMES = [
  {
    given: words(
      'Aarav Vivek Rohit Suresh Ganesh Harish Ananya Lakshmi Divya Sneha Kiran Nandini Ishaan Neha Tara',
    ),
    family: words('Rao Hegde Shetty Gowda Murthy Kulkarni Desai Patel Agarwal Banerjee Subramaniam Pillai'),
  },
  {
    given: words('Farhan Sameer Zoya Nadia Joseph Maria Anthony Priyanka'),
    family: words('Khan Sheikh Fernandes Mathew Sequeira Dsouza'),
  },
];

/** Businesses that furnish rooms, and how they are tagged. */
export const UAE_BUSINESSES = [
  {
    tag: 'Interior designer',
    names: [
      'Atelier Sidr',
      'Studio Mashrabiya',
      'Palm & Plaster Interiors',
      'Linear House Design',
      'Saffron Interiors',
      'Blue Dhow Studio',
      'Nook & Niche',
      'Courtyard Concepts',
      'Oud & Oak Design',
      'Marble Lane Interiors',
      'The Fit-Out Room',
      'Desert Loft Studio',
      'Vera Nasr Design',
      'Quiet Corner Interiors',
      'Form Eleven',
      'Hayat Interior Architects',
    ],
  },
  {
    tag: 'Hotel',
    names: [
      'Al Noor Bay Hotel',
      'The Pearl Quay Residences',
      'Creekview Suites',
      'Dune Garden Resort',
      'Harbour Lane Hotel',
      'Palm Terrace Hotel Apartments',
      'Ghaf Boutique Hotel',
      'Marina Crest Suites',
      'Old Souk Guesthouse',
      'Sandstone Resort & Spa',
      'Skyline Court Hotel',
      'Lagoon Hotel Apartments',
    ],
  },
  {
    tag: 'Corporate',
    names: [
      'Falcon Gate Properties',
      'Mirdif Dental Centre',
      'Gulf Axis Consultants',
      'Corniche Legal',
      'Bright Steps Nursery',
      'Saha Coffee Roasters',
      'Zafran Restaurants Group',
      'Northwind Shipping Agency',
      'Al Wadi Clinics',
      'Tamr Bakery & Café',
      'Oryx Real Estate',
      'Meem Co-working',
      'Layan Holiday Homes',
      'Cedar Tree School',
      'Arabian Reef Travel',
      'Silver Dhow Catering',
      'Jadaf Event Rentals',
      'Qamar Beauty Lounge',
      'Barari Developers',
      'Eastgate Training Institute',
    ],
  },
];

/**
 * The three tags are spelled exactly as in `UAE_BUSINESSES`, so that one tag covers the same kind
 * of business in both lists. The names are written as arrays because they contain spaces, which
 * `words` would cut apart.
 */
export const INDIAN_BUSINESSES = [
  {
    tag: 'Interior designer',
    names: ['Studio Banyan', 'Indigo Rooms', 'Teak & Thread Design', 'Kaveri Interiors'],
  },
  { tag: 'Hotel', names: ['Coffee Hills Resort', 'The Cantonment House', 'Lakeside Palace Hotel'] },
  {
    tag: 'Corporate',
    names: ['Nimbus Labs', 'Sundar Clinics', 'Garden City Co-working', 'Malnad Foods', 'Udyan School'],
  },
];

/**
 * Must stay a function declaration: the constants above call it while the module loads, which
 * works because declarations are hoisted. As a `const` arrow function down here it would throw a
 * ReferenceError on import.
 */
function words(text: string): string[] {
  // Cuts at each single space, so 'Joy Maricel' gives two names. A doubled or trailing space would
  // give an empty name, and a family name of two words needs a plain array, as the first group of
  // `UAE_NAMES` has.
  return text.split(' ');
}

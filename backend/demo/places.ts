/** Where customers live and work: the area, its middle, and buildings or streets there. */
export interface Place {
  area: string;
  /**
   * The emirate's main city in the UAE lists, where `state` repeats it; in India the two differ.
   */
  city: string;
  state: string;
  /**
   * Decimal degrees, north positive. Both helpers take latitude before longitude, and since both
   * are numbers the compiler does not notice a swap.
   */
  latitude: number;
  longitude: number;
  /**
   * Holds at least one entry in each place below, and one place has just one. An entry may contain
   * a comma, as in 'Villa 14, Street 12b'.
   */
  buildings: string[];
}

/**
 * Fills in city and state, so it suits places in Dubai alone; those in other emirates are written
 * out in full.
 */
const dubai = (area: string, latitude: number, longitude: number, buildings: string[]): Place => ({
  area,
  city: 'Dubai',
  state: 'Dubai',
  latitude,
  longitude,
  buildings,
});

/**
 * Thirteen of the fifteen places are in Dubai.
 */
export const UAE_PLACES: Place[] = [
  dubai('Dubai Marina', 25.0805, 55.1403, ['Coral Tower', 'Jetty Heights', 'Bayfront Residence']),
  dubai('Jumeirah 1', 25.2196, 55.2544, ['Villa 14, Street 12b', 'Villa 31, Street 8a']),
  dubai('Umm Suqeim 2', 25.1478, 55.2041, ['Villa 7, Street 21', 'Villa 22, Street 33c']),
  dubai('Palm Jumeirah', 25.1124, 55.139, ['Frond G, Villa 42', 'Shoreline Court 6', 'Frond M, Villa 9']),
  dubai('Downtown Dubai', 25.1949, 55.2744, ['Fountain View Tower 2', 'Old Town Terrace 4']),
  dubai('Business Bay', 25.1857, 55.2666, ['Canal Point Tower', 'Prism Offices', 'Bay Square 11']),
  dubai('Arabian Ranches', 25.0552, 55.2667, ['Saheel 2, Villa 118', 'Mirador, Villa 45']),
  dubai('Jumeirah Village Circle', 25.0602, 55.2094, ['Garden Lane 3', 'Circle Park Residence']),
  dubai('Al Barsha 1', 25.1133, 55.1972, ['Crescent Building', 'Barsha Heights Tower B']),
  dubai('Mirdif', 25.2205, 55.4193, ['Villa 63, Street 15', 'Uptown Court 12']),
  dubai('Dubai Hills Estate', 25.1068, 55.2436, ['Maple 1, Villa 204', 'Park Heights 2']),
  dubai('Deira', 25.2697, 55.3095, ['Al Rigga Building', 'Creek Plaza']),
  dubai('Dubai Silicon Oasis', 25.1212, 55.3773, ['Palace Towers B', 'Silicon Gate 3']),
  {
    area: 'Al Majaz 3',
    city: 'Sharjah',
    state: 'Sharjah',
    latitude: 25.3235,
    longitude: 55.3837,
    buildings: ['Lagoon Tower', 'Corniche Residence 2'],
  },
  {
    area: 'Saadiyat Island',
    city: 'Abu Dhabi',
    state: 'Abu Dhabi',
    latitude: 24.5353,
    longitude: 54.4364,
    buildings: ['Beach Villas 31', 'Park View 5'],
  },
];

/**
 * Like `dubai`, an arrow function in a constant, so it has to stand above the list that calls it
 * during loading.
 */
const bengaluru = (area: string, latitude: number, longitude: number, buildings: string[]): Place => ({
  area,
  city: 'Bengaluru',
  state: 'Karnataka',
  latitude,
  longitude,
  buildings,
});

/**
 * The same type as `UAE_PLACES`, so code that handles one list can handle the other.
 */
export const INDIAN_PLACES: Place[] = [
  bengaluru('Indiranagar', 12.9719, 77.6412, ['No. 214, 6th Main', 'Rainfall Apartments']),
  bengaluru('Koramangala', 12.9352, 77.6245, ['No. 48, 5th Block', 'Silver Oak Residency']),
  bengaluru('Whitefield', 12.9698, 77.75, ['Lakeview Enclave 12', 'Palm Meadow Villas 86']),
  bengaluru('Jayanagar', 12.9299, 77.5826, ['No. 7, 4th T Block', 'Gulmohar Heights']),
  bengaluru('Sadashivanagar', 13.0068, 77.5813, ['No. 32, 9th Cross']),
];

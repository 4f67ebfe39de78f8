/** Names begin after their codes. */
const STATES =
  'AL Alabama, AK Alaska, AZ Arizona, AR Arkansas, CA California, CO Colorado, CT Connecticut, DE Delaware, DC District of Columbia, ' +
  'FL Florida, GA Georgia, HI Hawaii, ID Idaho, IL Illinois, IN Indiana, IA Iowa, KS Kansas, KY Kentucky, LA Louisiana, ME Maine, ' +
  'MD Maryland, MA Massachusetts, MI Michigan, MN Minnesota, MS Mississippi, MO Missouri, MT Montana, NE Nebraska, NV Nevada, ' +
  'NH New Hampshire, NJ New Jersey, NM New Mexico, NY New York, NC North Carolina, ND North Dakota, OH Ohio, OK Oklahoma, OR Oregon, ' +
  'PA Pennsylvania, PR Puerto Rico, RI Rhode Island, SC South Carolina, SD South Dakota, TN Tennessee, TX Texas, UT Utah, VT Vermont, ' +
  'VA Virginia, WA Washington, WV West Virginia, WI Wisconsin, WY Wyoming';

const CODES = new Map(STATES.split(', ').map(state => [state.slice(3).toLowerCase(), state.slice(0, 2)]));

/** Stores compare codes, letter by letter, and browsers fill in names. What is neither stays as it is. */
export function stateCode(state: string): string {
  const text = state.trim();
  return /^[a-z]{2}$/i.test(text) ? text.toUpperCase() : (CODES.get(text.toLowerCase()) ?? state);
}

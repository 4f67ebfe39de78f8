/** Where shoppers live: what the stand-ins for the maps service and the API server know of each state. */
export interface State {
  code: string;
  name: string;
  /** Its zip codes, by the first three digits. */
  zipcodes: [from: number, to: number];
  /** Somewhere in its middle. */
  location: { lat: number; lng: number };
  /** The sales tax in hundred-thousandths. */
  tax: number;
}

export const STATES: readonly State[] = `
  AL|Alabama|350 369|32.8 -86.8|9290
  AK|Alaska|995 999|61.4 -149.4|1820
  AZ|Arizona|850 865|33.6 -112|8380
  AR|Arkansas|716 729|34.8 -92.3|9450
  CA|California|900 961|36.8 -119.8|7250
  CO|Colorado|800 816|39.6 -105|7810
  CT|Connecticut|60 69|41.6 -72.7|6350
  DE|Delaware|197 199|39.2 -75.5|0
  DC|District of Columbia|200 205|38.9 -77|6000
  FL|Florida|320 349|28 -81.8|7020
  GA|Georgia|300 319|33.2 -83.8|7380
  HI|Hawaii|967 968|21.3 -157.8|4500
  ID|Idaho|832 838|43.6 -116.2|6030
  IL|Illinois|600 629|40.4 -89|8860
  IN|Indiana|460 479|39.9 -86.2|7000
  IA|Iowa|500 528|42 -93.5|6940
  KS|Kansas|660 679|38.7 -97.5|8650
  KY|Kentucky|400 427|37.8 -85.3|6000
  LA|Louisiana|700 714|30.5 -91.5|9560
  ME|Maine|39 49|44.3 -69.8|5500
  MD|Maryland|206 219|39.1 -76.8|6000
  MA|Massachusetts|10 27|42.3 -71.8|6250
  MI|Michigan|480 499|42.9 -84.6|6000
  MN|Minnesota|550 567|45.2 -93.9|8040
  MS|Mississippi|386 397|32.6 -89.7|7060
  MO|Missouri|630 658|38.5 -92.3|8390
  MT|Montana|590 599|46.7 -110.5|0
  NE|Nebraska|680 693|41.1 -97.5|6970
  NV|Nevada|889 898|37.5 -117|8240
  NH|New Hampshire|30 38|43.3 -71.5|0
  NJ|New Jersey|70 89|40.3 -74.5|6625
  NM|New Mexico|870 884|35 -106.3|7630
  NY|New York|100 149|42.5 -75|8875
  NC|North Carolina|270 289|35.6 -79.5|7000
  ND|North Dakota|580 588|47.3 -99.8|7040
  OH|Ohio|430 459|40.2 -82.8|7240
  OK|Oklahoma|730 749|35.5 -97.3|8990
  OR|Oregon|970 979|44.6 -122.6|0
  PA|Pennsylvania|150 196|40.6 -77|6340
  RI|Rhode Island|28 29|41.7 -71.5|7000
  SC|South Carolina|290 299|34 -81|7500
  SD|South Dakota|570 577|44.2 -99.6|6110
  TN|Tennessee|370 385|35.8 -86.4|9550
  TX|Texas|750 799|31 -97.6|8200
  UT|Utah|840 847|40.3 -111.8|7250
  VT|Vermont|50 59|44.1 -72.7|6360
  VA|Virginia|220 246|37.6 -78|5770
  WA|Washington|980 994|47.4 -121.8|9380
  WV|West Virginia|247 268|38.7 -80.8|6570
  WI|Wisconsin|530 549|43.8 -89|5700
  WY|Wyoming|820 831|42.9 -106.5|5440`
  .trim()
  .split('\n')
  .map(line => {
    const [code, name, zipcodes, location, tax] = line.trim().split('|') as [string, string, string, string, string];
    const [lat, lng] = location.split(' ').map(Number) as [number, number];
    return { code, name, zipcodes: zipcodes.split(' ').map(Number) as State['zipcodes'], location: { lat, lng }, tax: Number(tax) };
  });

/** By its code or its name. */
export function stateNamed(text: string): State | undefined {
  const wanted = text.trim().toLowerCase();
  return STATES.find(({ code, name }) => [code, name].some(known => known.toLowerCase() === wanted));
}

export function stateOfZipcode(zipcode: string): State | undefined {
  const area = Number(zipcode.slice(0, 3));
  return STATES.find(({ zipcodes: [from, to] }) => zipcode.length >= 5 && area >= from && area <= to);
}

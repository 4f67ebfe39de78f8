const DAY_MS = 86_400_000;

function at(daysFromNow: number, hour: number): string {
  const date = new Date(Date.now() + daysFromNow * DAY_MS);
  date.setHours(hour, 0, 0, 0);
  return date.toISOString();
}

function event(id: number, title: string, day: number, hours: [number, number], more: Record<string, unknown>, tickets?: { ticket_price: number; available_tickets: number }) {
  return {
    id,
    title,
    description: `<p>${title} with our buyers. Small plates included, places are few.</p>`,
    start_time: at(day, hours[0]),
    end_time: at(day, hours[1]),
    all_day: false,
    // The card's date stands where a text would.
    image: `{api}/pictures/banners/_${encodeURIComponent(title)}.svg?width=900&height=500`,
    email: 'events@hearthandvine.example',
    phone_number: '2125550101',
    store_name: 'Hearth & Vine Upper West Side',
    address: '418 Amsterdam Ave, New York, NY 10024',
    url: 'https://hearthandvine.example/events',
    owner: 'merchants/100',
    participating_merchants: [{ id: 101, name: 'Hearth & Vine Upper West Side', address: '418 Amsterdam Ave, New York, NY 10024' }],
    product_ids: [] as string[],
    loose_reference: `event_ticket_${id}`,
    tickets_count: 0 as number,
    sale_end_date: tickets ? at(day - 1, 18) : '',
    event_tickets_config: tickets && { enable: true, free_event: tickets.ticket_price === 0, ...tickets },
    ...more,
  };
}

/** One of each kind: tickets, without, online, sold out, in three stores, free tickets, several days, over, a distributor's. */
export const EVENTS = [
  event(301, 'Burgundy by the glass', 6, [18, 20], { product_ids: ['1002', '1012'] }, { ticket_price: 45, available_tickets: 12 }),
  event(302, 'Open cellar tasting', 3, [14, 17], {
    participating_merchants: [101, 102, 103].map((id, index) => ({ id, name: ['Upper West Side', 'Park Slope', 'Hoboken'].map(place => `Hearth & Vine ${place}`)[index], address: '' })),
  }),
  event(303, 'Cocktails at home', 10, [19, 20], { online_event_url: 'https://hearthandvine.example/live/cocktails', address: '', product_ids: ['5007', '5016', '5015'] }),
  event(304, 'Single barrel night', 15, [19, 22], { product_ids: ['5002'], image: '', tickets_count: 40 }, { ticket_price: 85, available_tickets: 40 }),
  event(306, 'A walk through the cellar', 8, [11, 12], { description: '<p>Half an hour among the barrels, then a glass of whatever is open.</p>' }, { ticket_price: 0, available_tickets: 20 }),
  event(307, 'Harvest weekend', 30, [10, 22], { end_time: at(32, 18), all_day: true }),
  event(308, 'New Year, old Rioja', -20, [18, 21], {}, { ticket_price: 60, available_tickets: 30 }),
  event(305, 'Spring portfolio tasting', 21, [11, 16], { owner: 'distributors/501', store_name: 'Northgate', address: '90 Commerce Rd, Secaucus, NJ 07094', email: 'orders@northgate.example' }),
];

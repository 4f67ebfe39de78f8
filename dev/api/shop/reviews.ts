import { type Drink } from '../data/drink.ts';

export interface Review {
  reviewer_name: string;
  rating: number;
  created_at: string;
  review: string;
  is_empty_review: boolean;
}

const REVIEWERS = ['Mary Ann Smith', 'John', 'Priya Raman', 'Tom Okafor', 'Lucía Ferrer', 'Dana Whitfield', 'Kenji M.', 'Sofia Lindqvist'];
const OPINIONS = [
  'Exactly what I hoped for. We opened a second one the same evening.',
  'Good value. I would buy it again for a weeknight dinner.',
  'Nice, though a little closed at first. Give it some air.',
  '',
  'Brought it to a party and everybody asked where it came from.',
  'Solid, no surprises.',
  'The store recommended it and they were right.',
  '',
];
const MOST_SHOWN = 8;

/** What shoppers wrote before this shop opened; ratings spread around the drink's average. */
export function earlierReviews(drink: Drink): Review[] {
  const [average, count] = drink.rating ?? [0, 0];
  return Array.from({ length: Math.min(count, MOST_SHOWN) }, (_, index) => {
    const turn = (index + Number(drink.id)) % REVIEWERS.length;
    const review = OPINIONS[turn]!;
    return {
      reviewer_name: REVIEWERS[turn]!,
      rating: Math.max(1, Math.min(5, Math.round(average + (index % 3) * 0.5 - 0.5))),
      created_at: new Date(Date.UTC(2026, 8 - index, 3 + turn * 3)).toISOString(),
      review,
      is_empty_review: review === '',
    };
  });
}

export function professionalReviews(drink: Drink) {
  if (drink.view !== 'wine' || (drink.rating?.[0] ?? 0) < 4.3) return [];
  const score = Math.round(84 + (drink.rating![0] - 4) * 12);
  return [
    { pretty_name: 'The Cellar Gazette', acronym: 'CG', rating: score, review: `${drink.description} Drink now to 2032.` },
    { pretty_name: 'Vine & Table', acronym: 'VT', rating: score + 1, review: 'Polished, balanced, long.' },
  ];
}

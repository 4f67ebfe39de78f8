/** What the product page asks for beside the product: reviews, price rules, offers at an address. */
import { found, Refusal, type Call, type Routes } from '../call.ts';
import { number, text } from '../fields.ts';
import { drinkOf, offerOf, isWholesale } from '../shop/catalogue.ts';
import { cents, dollars, share } from '../shop/money.ts';
import { professionalReviews } from '../shop/reviews.ts';
import { money } from '../shop/totals.ts';
import { signedIn } from './sign_in.ts';

export const productPageRoutes: Routes = {
  'GET merchants/:merchant/product/:product/customer_reviews': call => {
    const drink = drinkIn(call);
    const { average, count } = call.shop.ratingOf(drink);
    // Spelled so by every caller.
    return { reviews: call.shop.reviewsOf(drink), avarage_rating: average, number_of_ratings: count };
  },
  'POST merchants/:merchant/product/:product/customer_review': call => {
    const { name } = signedIn(call, 'Please sign in to review this product.');
    const rating = number(call.fields['rating']);
    if (rating < 1 || rating > 5) throw new Refusal('invalidParameter', 'Please choose between 1 and 5 stars.');
    const review = text(call.fields['review']).trim();
    call.shop.addReview(drinkIn(call), { reviewer_name: name, rating, created_at: new Date().toISOString(), review, is_empty_review: review === '' });
    return true;
  },
  'GET merchants/:merchant/product/:product/external_reviews': call => {
    const reviews = professionalReviews(drinkIn(call));
    return { reviews, number_of_ratings: reviews.length };
  },
  'GET merchants/:merchant/product/:product/discount_info': call => {
    const { price, was } = drinkIn(call).options[0]!;
    return { has_discount: was !== undefined, price, original_price: was ?? price };
  },
  'GET merchants/:merchant/product/:product/offers': call => {
    const offer = offerOf(text(call.fields['option_id']));
    const price = offer ? money(offer.price) : '';
    return [
      { type: 'delivery', type_html: '<b>Delivery</b>', description_html: 'Today between 2 and 4 pm', price_html: `${price} + $7.50` },
      { type: 'pick_up', type_html: '<b>Pick up</b>', description_html: 'Ready in one hour', price_html: price },
    ];
  },
  /** The distributor gives a better price by the case. */
  'GET merchants/:merchant/product_option/:option/prices': ({ params }) => {
    const offer = found(offerOf(params['option']!), 'product');
    if (!isWholesale(offer)) return [];
    return [1, 3, 5].map((cases, index) => {
      const price = offer.price - share(offer.price, index * 5000);
      const unit = {
        unit_name: 'Case',
        plural_unit_name: 'Cases',
        base_unit_name: 'Bottle',
        plural_base_unit_name: 'Bottles',
        num_of_base_units: 12,
        quantity: 1,
      };
      return {
        grouping_name: 'Case discount',
        grouping_position: 1,
        sorting_position: index + 1,
        available: true,
        price: dollars(price),
        display_elements: {
          top_left: `<b>${cases} ${cases === 1 ? 'case' : 'cases'}</b>`,
          bottom_left: `${cases * 12} bottles`,
          top_right: `<b>${money(price)}</b>`,
          bottom_right: 'per bottle',
        },
        app_actions: [{ type: 'addToCart', title: 'Add', params: { stock_unit: unit, quantity: cases * 12, assortment_quantity: 12 } }],
      };
    });
  },
  'GET products/recipes': () => RECIPES,
  'POST products/recipes/:recipe/rating': ({ params, fields }) => {
    const recipe = found(
      RECIPES.find(entry => String(entry.id) === params['recipe']),
      'recipe',
    );
    return { recipe_rating: dollars((cents(recipe.recipe_rating) * 9 + cents(number(fields['rating']))) / 10) };
  },
};

function drinkIn({ params }: Call) {
  return found(drinkOf(params['product']!), 'product');
}

function recipe(id: number, name: string, glass_type: string, flavor: string, ingredients: [name: string, product?: string][], instructions: string) {
  const image = `{api}/pictures/banners/${encodeURIComponent(name)}.svg?width=600&height=400`;
  return {
    id,
    name,
    image,
    recipe_rating: 4.5,
    time: '5 min',
    servings: 1,
    glass_type,
    difficulty: 'Easy',
    flavor,
    instructions: `<p>${instructions}</p>`,
    ingredients: ingredients.map(([title, product]) => ({ name: title, product: product ? { id: product, name: drinkOf(product)?.name } : null })),
  };
}

const RECIPES = [
  recipe(
    1,
    'Negroni',
    'Rocks glass',
    'Bitter',
    [
      ['1 oz gin', '5007'],
      ['1 oz sweet vermouth', '5016'],
      ['1 oz amaro', '5015'],
    ],
    'Stir over ice, strain, add a strip of orange peel.',
  ),
  recipe(
    2,
    'Old Fashioned',
    'Rocks glass',
    'Strong',
    [['2 oz bourbon', '5001'], ['1 sugar cube'], ['3 dashes of bitters']],
    'Crush the sugar with the bitters, add bourbon and one large ice cube.',
  ),
  recipe(
    3,
    'Margarita',
    'Coupe',
    'Sour',
    [['2 oz tequila', '5009'], ['1 oz lime juice'], ['¾ oz agave syrup']],
    'Shake hard with ice and strain into a salted glass.',
  ),
];

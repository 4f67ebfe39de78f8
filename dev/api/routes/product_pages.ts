/** What the product page asks for beside the product: reviews, price rules, offers at an address. */
import { found, Refusal, type Call, type Routes } from '../call.ts';
import { number, text } from '../fields.ts';
import { drinkOf, offerOf, offersOf } from '../shop/catalogue.ts';
import { cents, dollars } from '../shop/money.ts';
import { offersAt } from '../shop/offers_at_address.ts';
import { priceRulesOf } from '../shop/price_rules.ts';
import { productRecord } from '../shop/product_record.ts';
import { professionalReviews } from '../shop/reviews.ts';
import { merchantOf } from './merchants.ts';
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
  'GET merchants/:merchant/product/:product/offers': ({ params, fields }) => {
    const offer = offerOf(text(fields['option_id'])) ?? offersOf(found(drinkOf(params['product']!), 'product'), [params['merchant']!])[0];
    return offersAt(found(merchantOf(params['merchant']!), 'store'), text(fields['address']), offer?.price ?? 0);
  },
  'GET merchants/:merchant/product_option/:option/prices': ({ params, fields, shop }) =>
    priceRulesOf(shop, found(offerOf(params['option']!), 'product'), text(fields['pricing_period']) || 'current'),
  'GET products/recipes': ({ fields, shop }) =>
    RECIPES.map(recipe => ({
      ...recipe,
      ingredients: recipe.ingredients.map(({ name, product }) => ({
        name,
        product: product && productRecord(shop, drinkOf(product)!, [text(fields['merchant_id'])]),
      })),
    })),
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
    ingredients: ingredients.map(([title, product]) => ({ name: title, product })),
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

import type { Id, ProductRecord } from '../../records/product_records';
import { apiPath } from '../api_path';
import type { AnswerKind, ServerCalls } from '../server_calls';

export interface RecipeRecord {
  id: Id;
  name: string;
  image?: string;
  recipe_rating?: number;
  time?: string;
  servings?: string | number;
  glass_type?: string;
  difficulty?: string;
  flavor?: string;
  /** Markup. */
  instructions?: string;
  ingredients?: { name: string; product?: ProductRecord | null }[];
}

export function recipes<Kind extends AnswerKind>(api: ServerCalls<Kind>) {
  return {
    getRecipes: (merchant_id: Id | undefined) => api.getJSON<RecipeRecord[]>('products/recipes', { merchant_id, new_style: true }),
    rate: (recipeId: Id | undefined, rating: number) => api.postJSON<{ recipe_rating?: number }>(apiPath`products/recipes/${recipeId}/rating.json`, { rating }),
  };
}

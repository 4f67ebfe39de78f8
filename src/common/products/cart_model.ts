import { ProductModel } from './product_model';
import { sameId } from '../../platform/records/same_id';
import type { Id, ProductOption, ProductRecord } from '../../platform/records/product_records';
import { countUnits, ProductsHelper, type UnitCount } from './products_helper';

export type CartLineRecord = ProductRecord & { option_id?: Id };

/** The plain form in which the cart travels between windows. */
export interface CartRecord {
  merchantId?: Id | null;
  offer_type?: string;
  sub_total?: number;
  estimated_subtotal?: number | null;
  original_subtotal?: number | null;
  products?: CartLineRecord[] | null;
}

/** The page's cart as elements read it. Its owner builds a new one after each change of the cart. */
export class CartModel {
  declare merchantId?: Id | null;
  declare offer_type?: string;
  declare sub_total?: number;
  declare estimated_subtotal?: number | null;
  declare original_subtotal?: number | null;
  readonly products: ProductModel[];

  constructor(record: CartRecord = {}) {
    const { products, ...fields } = record;
    Object.assign(this, fields);
    this.products = (products ?? []).map(toProduct);
  }

  getProductsList(): ProductModel[] {
    return this.products;
  }

  get numberOfProducts(): number {
    return this.products.length;
  }

  get firstProduct(): ProductModel | undefined {
    return this.products[0];
  }

  isEmpty(): boolean {
    return !this.products.length;
  }

  hasProducts(): boolean {
    return !this.isEmpty();
  }

  // ---- Options

  get optionsInCart(): (ProductOption | undefined)[] {
    return this.products.map(product => product.option);
  }

  get numberOfOptions(): number {
    return new Set(this.products.map(product => String(product.currentOptionId))).size;
  }

  /** The number of base units, for example bottles. */
  get totalNumberOfItemsInCart(): number {
    return this.products.reduce((total, { quantity }) => total + Number(quantity ?? 0), 0);
  }

  findProductByOption(option: ProductOption): ProductModel | undefined {
    return this.products.find(product => product.isSameOptionId(option));
  }

  findAllProductsByOption(option: ProductOption): ProductModel[] {
    return this.products.filter(product => product.isSameOptionId(option));
  }

  optionExists(option: ProductOption): boolean {
    return !!this.findProductByOption(option);
  }

  getProductsInCart(product: ProductModel): ProductModel[] {
    return this.products.filter(({ name }) => name === product.name);
  }

  /** With the ids of the product's options these tell its lines: an option may be called otherwise than the product. */
  getProductOptionsInCart(product: ProductModel, optionIds?: readonly (Id | undefined)[]): ProductOption[] {
    const lines = optionIds
      ? this.products.filter(({ currentOptionId }) => optionIds.some(id => sameId(id, currentOptionId)))
      : this.getProductsInCart(product);
    const options = lines.flatMap(({ option }) => option ?? []);
    // The filter's third argument is no use here: prototype.js, which many old shops run on, passes none.
    return options.filter((option, index) => options.findIndex(other => sameId(other.option_id, option.option_id)) === index);
  }

  isInCart(product: ProductModel, optionIds?: readonly (Id | undefined)[]): boolean {
    return this.getProductOptionsInCart(product, optionIds).length > 0;
  }

  // ---- Kinds of lines

  get hasItemsInStorage(): boolean {
    return this.products.some(product => product.fromStorage);
  }

  itemNotFromStorageInCart(): boolean {
    return this.products.some(product => !product.fromStorage);
  }

  get hasDiscounts(): boolean {
    const { original_subtotal: original, estimated_subtotal: estimated } = this;
    return !!original && !!estimated && estimated < original;
  }

  // ---- Units

  get stockUnitsSummary(): UnitCount[] {
    return ProductsHelper.stockUnitsSummary(this.products);
  }

  /** How many cases, packs or bottles of the option the cart holds. */
  stockUnitsSummaryByOption(option: ProductOption): UnitCount[] {
    return countUnits(this.findAllProductsByOption(option)).map(({ unit, count }) => ({
      unit: count > 1 ? (unit?.plural_unit_name ?? 'Items') : (unit?.unit_name ?? 'Item'),
      count,
    }));
  }

  stockUnitsSummaryByProduct(product: ProductModel, optionIds?: readonly (Id | undefined)[]): UnitCount[] {
    return this.getProductOptionsInCart(product, optionIds).flatMap(option => this.stockUnitsSummaryByOption(option));
  }

  // ---- Corporate orders

  constructCorporateOrdersCart() {
    return { offer_type: this.offer_type, products: this.generateItems() };
  }

  generateItems() {
    return this.products.map(({ id, currentOptionId, merchant_id, price, quantity }) => ({
      product: { product_id: id, option_id: currentOptionId, merchant_id, price, quantity, product_modifiers: [] },
    }));
  }

  // ---- Comparison with other lines

  /** Takes over the quantities of the lines that this cart holds too. */
  updateProductQuantities(lines: CartLineRecord[]): void {
    for (const line of lines.map(toProduct)) {
      const product = line.option && this.findProductByOption(line.option);
      if (product) product.quantity = line.quantity;
    }
  }

  sameProducts(lines: CartLineRecord[]): boolean {
    return lines.length === this.products.length && lines.map(toProduct).every(({ option }) => option && this.optionExists(option));
  }
}

function toProduct({ option_id, ...line }: CartLineRecord): ProductModel {
  return new ProductModel(line, option_id);
}

import { Component } from '@angular/core';
import { Themed } from '../../common/ui/theme/themed';
import { CART_PARTS, CartComponent } from './cart';

/** The cart as a page of its own. */
@Component({
  selector: 'ov-cart-page',
  imports: CART_PARTS,
  hostDirectives: [Themed],
  templateUrl: './cart.html',
  styleUrls: ['./cart.css', './cart_page.css'],
  host: { class: 'ov-element' },
})
export class CartPageComponent extends CartComponent {}

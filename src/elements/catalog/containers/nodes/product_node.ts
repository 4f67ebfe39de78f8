import { Component, input } from '@angular/core';
import { ProductItemComponent } from '../../../product/item/product_item';
import { type ContainerNode } from '../container_records';
import { type StyleMap } from '../node_style_calculator';

/** The card opens its product and fills the cart by itself. */
@Component({
  selector: 'ov-product-node',
  imports: [ProductItemComponent],
  template: `
    @if (node(); as node) {
      <ov-product-item [product]="node.params?.product" [nodeIndex]="nodeIndex()" />
    }
  `,
  styles: `
    :host {
      display: block;
    }
    ov-product-item {
      height: 330px;
    }
  `,
})
export class ProductNodeComponent {
  readonly node = input<ContainerNode | null>();
  readonly nodeIndex = input<number | null>();
  readonly nodeInnerStyle = input<StyleMap | null>();
}

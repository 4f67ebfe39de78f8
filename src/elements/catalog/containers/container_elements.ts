/** What a page may place of this folder, in one file, because a container draws all of it. */
export { ContainerComponent } from './container';
export { BrandCardNodeComponent } from './nodes/brand_card_node';
export { EventNodeComponent } from './nodes/event_node';
export { ImageNodeComponent } from './nodes/image_node';
export { NodeComponent } from './nodes/node';
export { ProductNodeComponent } from './nodes/product_node';
export { SliderWrapperComponent } from './slider/slider_wrapper';

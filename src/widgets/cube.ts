import { settings } from '../../settings';
import { appendHead, createElement } from '../platform/runtime/page_elements';

/** The slider library, as much of it as the cube uses. */
interface Slider {
  appendSlide(slide: Element): void;
  slidePrev(): void;
  slideNext(): void;
}

declare global {
  interface Window {
    Swiper?: new (container: string, settings: object) => Slider;
  }
}

/** Slides on the faces of a turning cube, for merchants' own pages. A page holds one. */
export class Cube {
  slider?: Slider;

  /** `onready` runs once slides can be added; without the slider library it never does. */
  constructor(element: Element, onready?: () => void) {
    const { sliderStyles, sliderScript, sliderScriptDigest } = settings;
    appendHead(Object.assign(document.createElement('link'), { rel: 'stylesheet', href: sliderStyles }));
    const script = Object.assign(document.createElement('script'), { src: sliderScript, integrity: sliderScriptDigest, crossOrigin: 'anonymous' });
    appendHead(script, () => {
      this.slider = new window.Swiper!('.swiper', {
        effect: 'cube',
        cubeEffect: { shadow: false, slideShadows: false },
        allowTouchMove: false,
        roundLengths: true,
      });
      onready?.();
    });

    const container = createElement('div', 'orvalia-cube-container', true);
    const wrapper = createElement('div', 'orvalia-cube-wrapper');
    container.classList.add('swiper');
    wrapper.classList.add('swiper-wrapper');
    container.append(wrapper);
    element.append(container);
  }

  addSlide(element: Element): void {
    element.classList.add('swiper-slide');
    this.slider?.appendSlide(element);
  }

  slideBack(): void {
    this.slider?.slidePrev();
  }

  slideNext(): void {
    this.slider?.slideNext();
  }
}

declare module '../platform/runtime/orvalia_widget' {
  interface OrvaliaWidget {
    Cube?: typeof Cube;
  }
}

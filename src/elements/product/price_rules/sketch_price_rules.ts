import { draw } from '../../../common/ui/draw';
import { sketchQuantity } from '../quantity/sketch_quantity';
import { byAssortment, orderRules } from './order_rules';
import { type PriceRule } from './price_rule_records';

/** The prices by quantity as they open: the first tab of each row. Nobody can press them yet. */
export function sketchPriceRules(rules: readonly PriceRule[]): HTMLElement | undefined {
  const groups = orderRules(rules);
  const [first] = groups;
  if (!first) return undefined;
  const assortments = byAssortment(...first);
  const [shown = []] = assortments.values();
  return draw(
    'ov-product-price-rules',
    'ov-has-loaded',
    [
      draw('div', '', [
        groups.length > 1 &&
          tabs(
            groups.map(([name]) => name),
            'ov-rules-tab',
          ),
        assortments.size > 1 && tabs([...assortments.keys()], 'ov-rules-subtab'),
        draw('div', 'ov-rules', shown.map(sketchRule)),
      ]),
    ],
    { inert: 'true' },
  );
}

const tabs = (names: string[], className: string) =>
  draw(
    'div',
    'ov-rules-tabs',
    names.map((name, index) => draw('button', className, [name], { type: 'button', 'aria-pressed': String(index === 0) })),
  );

function sketchRule({ display_elements: texts, app_actions: [action] = [] }: PriceRule): HTMLElement {
  const text = (className: string, markup = '') => draw('div', className, wordsOf(markup));
  const button = () =>
    draw('button', 'ov-rule-button', [draw('ov-action-icon', ''), draw('span', 'ov-rule-button-title', wordsOf(action?.title))], { type: 'button' });
  return draw('ov-product-price-rule', '', [
    draw('div', 'ov-rule-terms', [text('', texts?.top_left), text('ov-rule-note', texts?.bottom_left)]),
    draw('div', 'ov-rule-price', [text('', texts?.top_right), text('ov-rule-note', texts?.bottom_right)]),
    draw('ov-product-price-rule-actions', '', [action?.params?.product ? sketchQuantity(0) : button()]),
  ]);
}

const KEPT = ['B', 'STRONG', 'I', 'EM', 'S', 'BR', 'P', 'DIV'];

/** The words of a merchant's markup, in plain elements without attributes. */
function wordsOf(markup = ''): (Element | string)[] {
  const copy = (node: Node): (Element | string)[] => {
    if (node instanceof Text) return [node.data];
    const inside = [...node.childNodes].flatMap(copy);
    return KEPT.includes(node.nodeName) ? [draw(node.nodeName.toLowerCase(), '', inside)] : inside;
  };
  return [...new DOMParser().parseFromString(markup, 'text/html').body.childNodes].flatMap(copy);
}

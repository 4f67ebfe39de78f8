import { groupBy } from '../../../common/group_by';
import { type PriceRule } from './price_rule_records';

/** The groups of one answer, and the rules of each, in the order in which shoppers see them. */
export function orderRules<Rule extends PriceRule>(rules: readonly Rule[]): [name: string, rules: Rule[]][] {
  return [...groupBy(rules, rule => rule.grouping_name)]
    .sort(([, one], [, other]) => position(one[0]!.grouping_position) - position(other[0]!.grouping_position))
    .map(([name, members]) => [name, members.toSorted((one, other) => position(one.sorting_position) - position(other.sorting_position))]);
}

/** The rules of a group by assortment; a discount by quantity stands under the group's own name. */
export const byAssortment = <Rule extends PriceRule>(groupName: string, rules: readonly Rule[]) =>
  groupBy(rules, rule => rule.grouping_assortment_name || groupName);

function position(value: number | undefined): number {
  return Number(value ?? 0);
}

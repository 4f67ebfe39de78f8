import { type ActionContext, type ActionName, type ActionParams, type AppAction, findAction, readParams } from './action_table';

/**
 * What one place performs, for example a page in a frame. Each answers the values for the next action of the list, or a
 * promise of them. No answer stands for a copy of the parameters, while a promise of nothing hands on nothing.
 */
export type Performers = { [Name in ActionName]?: (params: ActionParams<Name>) => unknown };

/** Takes what the place doesn't perform itself. */
export type LeaveToOthers = (action: ActionName, params: ActionContext) => void;

/**
 * Does what content says a tap does, one action after the other. Each gets the values of the one before under its own; one
 * that fails ends the list. What nobody performs is reported and passed over.
 */
export async function perform(actions: readonly AppAction[] | null | undefined, ownPerformers: Performers, leave?: LeaveToOthers): Promise<ActionContext> {
  const performers: Performers = {
    performNestedActions: nested => perform(nested.actions, ownPerformers, leave),
    noAction: () => undefined,
    ...ownPerformers,
  };
  let context: ActionContext = {};
  for (const { type, params: own } of actions ?? []) {
    const given = { ...context, ...own };
    const name = findAction(type);
    const params = name && readParams(name, given);
    const performer = name && (performers[name] as ((params: ActionContext) => unknown) | undefined);
    console.debug('performing the action: ', type, given);
    let answer: unknown;
    if (params && performer) answer = performer(params);
    else if (params && leave) leave(name, given);
    else console.error(`Received unknown action ${type}, with params ${JSON.stringify(given)}`);
    const result = answer === undefined ? given : await answer;
    context = typeof result === 'object' && result !== null ? (result as ActionContext) : {};
  }
  return context;
}

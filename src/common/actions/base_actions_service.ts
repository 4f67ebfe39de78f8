import { ACTION_DEFINITIONS, findAction, type ActionDefinition, type ActionName, type AppAction } from '../action_names';
import { type ForwardedAction } from '../widget/widget_contracts';
import { postToURL } from './post_to_url';

/** Named values: what an action takes, and what it hands to the next one of a chain. */
export type ActionContext = Record<string, unknown>;

/**
 * Performs one action. Answers the values for the next action, or a promise of them. No answer stands for a copy of
 * `params`, while a promise of nothing hands on nothing.
 * `isForwarded`: another window has handed the action over, see `performForwardedAction`.
 */
export type ActionImplementation = (params: ActionContext, widgetName?: string, isForwarded?: boolean) => unknown;

/** Gives the service a member for each name of the vocabulary. */
const ActionImplementations = class {} as new () => Record<ActionName, ActionImplementation>;

/**
 * Does what content says a tap does. The engine of every kind of page: it knows the names, performs chains and the
 * three actions that need no screen. A subclass has the others, each as a member of the action's name.
 */
export class BaseActionsService extends ActionImplementations {
  override performNestedActions: ActionImplementation = ({ actions }, _widgetName, isForwarded) =>
    this.performActions(actions as AppAction[] | undefined, isForwarded);

  override postToURL: ActionImplementation = params => postToURL(params, message => void this.performAction('showMessage', { type: 'error', message }));

  override noAction: ActionImplementation = params => ({ ...params });

  /** Takes a name or an alias. A name that nobody knows is reported and passes the values on. */
  async performAction(name: string, params: ActionContext = {}, widgetName?: string, isForwarded?: boolean): Promise<unknown> {
    const action = findAction(name);
    if (!action) {
      console.error(`Received unknown action ${name}, with params ${JSON.stringify(params)}`);
      return { ...params };
    }
    console.debug('performing the action: ', name, params);
    return this[action.name](params, widgetName, isForwarded) ?? { ...params };
  }

  /** One after the other. Each gets the values of the one before under its own; one that fails ends the chain. */
  async performActions(actions: readonly AppAction[] | null | undefined, isForwarded?: boolean): Promise<unknown> {
    let result: unknown = {};
    for (const { type, params } of actions ?? []) {
      const context = typeof result === 'object' ? result : {};
      result = await this.performAction(type, { ...context, ...params }, undefined, isForwarded);
    }
    return result;
  }

  /**
   * For what a page serves as "<widget>_performAction". The widget hands actions to its page by the same call as the
   * page to its widget, so one that the page can't perform itself ends here instead of going to and fro. Elements of the
   * page use the call too; theirs still goes to the widget.
   */
  performForwardedAction({ action, params, isFromOwnElements }: ForwardedAction): Promise<unknown> {
    return this.performAction(action, params as ActionContext | undefined, undefined, !isFromOwnElements);
  }

  getAllActions(): readonly ActionDefinition[] {
    return ACTION_DEFINITIONS;
  }

  /** A page performs the action itself from now on. */
  registerAction(name: ActionName, implementation: ActionImplementation): void {
    this[name] = implementation;
  }
}

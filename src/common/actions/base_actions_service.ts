import { embedder } from '../../platform/runtime/embedder';
import { type ForwardedAction, leaveAnswerToOther } from '../widget/widget_contracts';
import { ACTION_DEFINITIONS, type ActionContext, type ActionName, type ActionParams, type AppAction } from './action_table';
import { admitLink } from './outside_actions';
import { type LeaveToOthers, perform, type Performers } from './perform';
import { postToURL } from './post_to_url';

/** The actions of a page: what it performs, and who has the rest. */
export class BaseActionsService {
  protected readonly performers: Performers = {};

  /** Who takes what the page doesn't perform. */
  protected leaveTo(_widget?: string): LeaveToOthers | undefined {
    return undefined;
  }

  /**
   * Takes a name or an alias. Parameters of a name that is written here are checked by the compiler. `widget` takes what the
   * page doesn't perform, in place of its own.
   */
  performAction<Name extends string>(
    name: Name,
    params?: Name extends ActionName ? ActionParams<Name> : ActionContext,
    widget?: string,
  ): Promise<ActionContext> {
    return this.perform([{ type: name, params }], this.leaveTo(widget));
  }

  performActions(actions: readonly AppAction[] | null | undefined): Promise<ActionContext> {
    return this.perform(actions, this.leaveTo());
  }

  /**
   * For what a page serves as "<widget>_performAction". What the widget hands to its page ends here, else it would go to and
   * fro. Elements of the page use the same call; theirs still goes to the widget.
   */
  performForwardedAction({ action, params, isFromOwnElements, isForWidget }: ForwardedAction, isFromThisWindow = true): Promise<unknown> {
    const request = { type: action, params: params as ActionContext };
    const admitted = embedder().isStranger && !isFromThisWindow ? admitLink(request) : request;
    if (isForWidget) return leaveAnswerToOther();
    return this.perform(admitted && [admitted], isFromOwnElements ? this.leaveTo() : undefined);
  }

  getAllActions(): typeof ACTION_DEFINITIONS {
    return ACTION_DEFINITIONS;
  }

  /** The page performs the action itself from now on. */
  registerAction<Name extends ActionName>(name: Name, performer: Performers[Name]): void {
    this.performers[name] = performer;
  }

  private perform(actions: readonly AppAction[] | null | undefined, leave?: LeaveToOthers): Promise<ActionContext> {
    const showError = (message: string) => void this.performAction('showMessage', { type: 'error', message });
    return perform(actions, { postToURL: params => postToURL(params, showError), ...this.performers }, leave);
  }
}

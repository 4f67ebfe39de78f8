/**
 * Publishes widgets and deployers on `orvaliaWidget`. A second script replaces the classes; what the page holds stays.
 *
 * A widget extends `BaseWidget`: its constructor hands over its name, its page and the page's first route, and lists the
 * page's messages with `registerMessages()`. Each operation that the page serves is a method with one `makeCall()`.
 *
 * A deployer extends `Deployer`: its switches are a line of `DEPLOYERS`, and `place()` makes its widget.
 *
 * Both are added to the lists below, and to `OrvaliaWidget` at the end of their own files.
 */
import { orvaliaWidget } from '../../web_platform/runtime/orvalia_widget';
import { AgeVerificationWidget } from './age_verification_widget';
import { BaseWidget } from './base_widget';
import { Container } from './container';
import { Cube } from './cube';
import { AgeVerification } from './deployers/age_verification';

export function installWidgets(): void {
  Object.assign(orvaliaWidget(), { BaseWidget, AgeVerificationWidget, Container, Cube });
}

export function installDeployers(): void {
  Object.assign(orvaliaWidget(), { AgeVerification });
}

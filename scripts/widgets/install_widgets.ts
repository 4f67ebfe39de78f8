/** Publishes widgets and deployers on `orvaliaWidget`. A second script replaces the classes; what the page holds stays. */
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

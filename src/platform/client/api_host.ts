import { settings } from '../../../settings';
import { findHostSwitch, type HostSwitch } from './host_switches';

export function apiHosts(): Record<HostSwitch, string> {
  return {
    'orvalia-production': settings.apiHostProduction,
    'orvalia-staging': settings.apiHostStaging,
    'orvalia-local': settings.apiHostLocal,
  };
}

/** The host that an address or its query asks for. An installation may leave a host unset; its switch then selects nothing. */
export function findApiHost(text: unknown): string | undefined {
  const found = findHostSwitch(text);
  return (found && apiHosts()[found]) || undefined;
}

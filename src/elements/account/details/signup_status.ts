import { mdiCheckCircleOutline, mdiEmailFastOutline, mdiTimelineClockOutline, mdiAccountClockOutline } from '@mdi/js';

/** How far a user of the business has come with the account. */
export interface SignupRecord {
  last_sign_in_at?: string | null;
  signed_in_to_target?: boolean;
  confirmed_at?: string | null;
  confirmation_sent_at?: string | null;
}

export interface SignupStatus {
  text: string;
  icon: string;
  color: string;
}

export function signupStatus({ last_sign_in_at, signed_in_to_target, confirmed_at, confirmation_sent_at }: SignupRecord): SignupStatus | undefined {
  if (last_sign_in_at && signed_in_to_target) return { text: `Active: Last Logged In: ${last_sign_in_at}`, icon: mdiCheckCircleOutline, color: '#00BC98' };
  if (last_sign_in_at) return { text: 'Active: User is active but never logged in to your website', icon: mdiTimelineClockOutline, color: '#FBB03B' };
  if (confirmed_at)
    return { text: "Pending: User has signed up and confirmed their email, but hasn't logged in yet", icon: mdiAccountClockOutline, color: '#FBB03B' };
  if (confirmation_sent_at) return { text: `Pending: Confirmation email sent at: ${confirmation_sent_at}`, icon: mdiEmailFastOutline, color: '#444444' };
  return undefined;
}

import { FormControl, FormGroup, Validators } from '@angular/forms';
import { dataUrlOf } from './data_url_of';
import { type FormFieldRecord } from './form_record';

/** The shopper's answers by the ids of their fields. */
export type SubmissionModel = FormGroup<Record<string, FormControl<unknown>>>;

export function submissionModel(fields: readonly FormFieldRecord[]): SubmissionModel {
  const controls = fields
    .filter(({ id }) => id)
    .map(({ id, type, required }) => [id, new FormControl<unknown>(type === 'checkbox' ? [] : '', required ? Validators.required : null)] as const);
  return new FormGroup(Object.fromEntries(controls));
}

/** The answers as the server takes them, each chosen file as a data URL. */
export async function answersOf(model: SubmissionModel): Promise<Record<string, unknown>> {
  const answers: [string, unknown][] = [];
  // One file after the other: phones have little memory.
  for (const [id, { value }] of Object.entries(model.controls)) answers.push([id, value instanceof File ? await dataUrlOf(value) : value]);
  return Object.fromEntries(answers);
}

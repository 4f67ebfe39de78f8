import { type Id } from '../../platform/records/product_records';

/** One field of a form, as the merchant has set it up. */
export interface FormFieldRecord {
  /** Names the answer. A field without it is not shown. */
  id?: Id | undefined;
  /** See `FIELD_COMPONENTS`. */
  type?: string;
  label?: string;
  placeholder?: string;
  required?: boolean;
  /** The choices of "checkbox", "radio" and "select". */
  group_options?: string[];
  /** What a "number" begins with. */
  default_value?: number;
  /** Markup of a "text block". */
  text_block_value?: string;
  style?: { width?: string };
}

export interface FormRecord {
  title?: string;
  requires_logged_in_customer?: number | boolean | string;
  template?: {
    fields?: FormFieldRecord[];
    styles?: {
      alignment?: string;
      width_value?: number | string;
      width_value_type?: string;
      /** "No", or anything else for yes. */
      show_form_title?: string;
      show_field_names?: string;
    };
  };
}

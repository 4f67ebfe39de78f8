export const NOT_FOR_SALES_REPS = 'Checkout is currently not allowed for sales representatives';
